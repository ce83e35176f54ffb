// Reference data that ships with the game.
#pragma once
#include <vector>

#include "refdata/BaseProvider.h"

// One document.
class ResourceProvider : public BaseProvider {
 public:
  ResourceProvider(std::string filePath, bool enableMessagePack)
      : m_filePath(std::move(filePath)), m_enableMessagePack(enableMessagePack) {}
  using BaseProvider::LoadData;
  bool LoadData(const OnDataLoaded& onDataLoaded) override;
  bool LoadDataAsync(const OnDataLoaded& onDataLoaded) override;
  DataSource GetDataSourceValue() const override { return DataSource::Disk; }

 private:
  std::string m_filePath;
  bool m_enableMessagePack;
};

// One document in several files, each of which holds some tables without the braces around them.
class MultiPartResourceProvider : public BaseProvider {
 public:
  explicit MultiPartResourceProvider(std::vector<std::string> sourceFiles) : m_sourceFiles(std::move(sourceFiles)) {}
  using BaseProvider::LoadData;
  bool LoadData(const OnDataLoaded& onDataLoaded) override;
  bool LoadDataAsync(const OnDataLoaded& onDataLoaded) override { return Refuse(onDataLoaded); }
  DataSource GetDataSourceValue() const override { return DataSource::Disk; }

 private:
  std::vector<std::string> m_sourceFiles;
};
