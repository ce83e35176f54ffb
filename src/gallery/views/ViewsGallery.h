// Screens that follow each other, every popup, and the widgets that move by themselves.
#pragma once
#include "ui/popups/PopupQueue.h"
#include "ui/popups/RewardWindowQueue.h"
#include "ui/popups/ToasterManager.h"
#include "ui/views/CasualViewController.h"
#include "ui/widgets/ButtonToggle.h"
#include "ui/widgets/LMBadge.h"
#include "ui/widgets/LMScrollPanel.h"
#include "ui/widgets/NumberSpinner.h"

// Holds the queues and counters that must outlast a single tap; the handlers themselves keep
// nothing else between calls.
class ViewsGallery : public engine::Component {
  COMPONENT(ViewsGallery, engine::Component)
  HANDLERS(ViewsGallery, Next, Previous, Ask, Tell, Retry, Wait, Picture, Carousel, Rewards, Queue, Toast, Win, Pay,
           ScrollOn)
 public:
  void Next() { m_views->ShowNext(true); }
  void Previous() { m_views->ShowPrev(true); }

  void Ask();
  void Tell();
  void Retry();
  void Wait();
  void Picture();
  void Carousel();
  void Rewards();
  void Queue();
  void Toast();

  // Win and Pay share Spin and differ only in sign, so a negative amount is a payment.
  void Win() { Spin(48'250); }
  void Pay() { Spin(-1'200); }
  void ScrollOn();

 protected:
  void OnStart() override;
  void OnFrame(float seconds) override;

 private:
  // Common end of the popup callbacks: the latest outcome replaces the one before.
  void Answer(const std::string& text) { m_answer->SetText(text, false, true); }
  void Spin(int by);

  engine::Linked<CasualSceneController> m_scene;
  engine::Linked<CasualViewController> m_views;
  engine::Linked<engine::Object> m_popups;  // they come up below it
  engine::Linked<NumberSpinner> m_wallet;
  engine::Linked<LMBadge> m_badge;
  engine::Linked<LMScrollPanel> m_list;
  engine::Linked<LMText> m_answer;
  engine::Linked<CasualViewItem> m_toast;
  engine::Linked<LMText> m_toastText;
  // Empty until Rewards first runs, and replaced on each run.
  std::unique_ptr<LMRewardWindowQueue> m_rewards;
  // Made anew by Queue; the close callbacks of its popups reach it through this member.
  std::unique_ptr<PopupQueue> m_queue;
  // Made in OnStart, so Toast must not be called earlier.
  std::unique_ptr<ToasterManager> m_toasters;
  // m_place stays within 0 to 7; m_news counts the calls of Toast.
  int m_place = 0, m_news = 0;
};
