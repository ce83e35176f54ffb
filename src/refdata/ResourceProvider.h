// Reference data that ships with the game.
#pragma once
#include <future>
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
  void ReadAhead(std::function<void()> onRead) override;

 private:
  void Read();
  std::string m_filePath;
  bool m_enableMessagePack;
  std::shared_ptr<FreshTables> m_ahead;  // there once m_isRead is
  std::shared_future<bool> m_isRead;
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
