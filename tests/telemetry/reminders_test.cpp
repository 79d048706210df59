/*
 * Checks which local reminders are scheduled, when they fire and how the permission for them is
 * asked. Initialize() comes first, since nothing is scheduled without permission, and its two
 * callbacks write yes or no into a list. ScheduleNotifications() then works from the player's
 * record, the flags and the settings, and Due() reads the result back from the platform's
 * notification center as ids and seconds. The last test follows a tapped reminder into the
 * analytics events.
 */
#include "engine/core/preferences.h"
#include "game/foundation/flags.h"
#include "game/foundation/settings.h"
#include "game/telemetry/notifications/notification_service.h"
#include "platform/notification_center.h"
#include "tests/english_texts.h"
#include "tests/telemetry/telemetry_fixture.h"

namespace game {
namespace {

using platform::NotificationCenter;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

class Reminders : public Telemetry {
 protected:
  Reminders() {
    Settings::SetDefaults();
    service.object().Add<NotificationService>();
  }

  void Initialize() {
    NotificationService::Initialize([this] { answers.push_back("yes"); },
                                    [this] { answers.push_back("no"); });
  }
  // Id and seconds to go.
  static std::vector<std::pair<int, int64_t>> Due() {
    std::vector<std::pair<int, int64_t>> due;
    // Fire times are in milliseconds; the division drops what is left of a second.
    for (const auto& reminder : NotificationCenter::Scheduled())
      due.push_back({reminder.id, (reminder.fireTime - NowMillis()) / 1000});
    return due;
  }

  EnglishTexts texts;
  Names answers;
};

TEST_F(Reminders, AllAreScheduledOnceWithTheirWords) {
  NotificationService::ScheduleNotifications();
  EXPECT_THAT(Due(), IsEmpty()) << "before the permission";
  Initialize();
  EXPECT_THAT(answers, ElementsAre("yes")) << "without waiting for the statistics";
  // Two refills of 180 seconds have passed, and with two cans there is no reminder for fuel. The
  // seven are those for days without play.
  player.fuel = {10, now - 2 * 180, 0, 180};
  NotificationService::ScheduleNotifications();
  EXPECT_EQ(Due().size(), 7u) << "two cans are enough";

  // One can is there and the next is 60 seconds under way, so it takes 120 more. Nine whole
  // refills on top give the time of reminder 0.
  player.fuel = {10, now - 180 - 60, 0, 180};
  Flags::SetFlag(Flags::DebugNotification, 1);
  NotificationService::ScheduleNotifications();
  constexpr int day = 86400;
  // This was the second scheduling, yet no id occurs twice: the new reminders replace the old
  // ones.
  EXPECT_THAT(Due(), ElementsAre(Pair(1, day), Pair(2, 3 * day), Pair(11, 7 * day), Pair(12, 14 * day),
                                 Pair(3, 30 * day), Pair(4, 60 * day), Pair(5, 90 * day), Pair(13, 60),
                                 Pair(0, 120 + 9 * 180)));
  // One bit for each id: 0 to 5 and 11 to 13 are set, the same nine as above.
  EXPECT_EQ(Preferences::GetInt("ActiveNotifications"), 0b11100000111111);
  for (const auto& reminder : NotificationCenter::Scheduled())
    EXPECT_THAT(reminder.title + reminder.text, testing::Not(testing::ContainsRegex("<NF|Default")))
        << reminder.id;

  NotificationService::CancelAllLocalNotifications();
  EXPECT_THAT(Due(), IsEmpty());
  EXPECT_EQ(Preferences::GetInt("ActiveNotifications"), 0);
}

TEST_F(Reminders, NoneTooSoonAndNoneAgainstThePlayersSwitch) {
  Initialize();
  // 30 seconds are still too soon, 31 are enough, so just the second one is scheduled.
  NotificationService::SetLocalNotification(NotificationType::Test, 30);
  NotificationService::SetLocalNotification(NotificationType::NewTeamSeasonStarted, 31);
  ASSERT_THAT(Due(), ElementsAre(Pair(6, 31)));
  EXPECT_EQ(NotificationCenter::Scheduled()[0].title, "Default title for: NewTeamSeasonStarted");

  for (bool on : {false, true}) {
    Settings::SetFlag(Settings::PREFS_KEY_NOTIFICATIONS, on);
    NotificationService::OnToggleNotifications();
    NotificationService::ScheduleNotifications();
    // Switching off also removes the season reminder set above, which is why 7 and not 8 are there
    // after switching on.
    EXPECT_EQ(Due().size(), on ? 7u : 0u);
  }
}

TEST_F(Reminders, ARefusalTakesTwoSecondsInFrontAndIsRemembered) {
  NotificationCenter::BlockInSettings(true);
  Initialize();
  // Ten seconds in the background don't count towards the refusal; it needs about two with the
  // game in front.
  engine.SetFocus(false);
  Run(10);
  engine.SetFocus(true);
  Run(1.5f);
  EXPECT_THAT(answers, IsEmpty());
  Run(1);
  EXPECT_THAT(answers, ElementsAre("no"));
  NotificationService::ScheduleNotifications();
  EXPECT_FALSE(NotificationService::NotificationActive(NotificationType::OneDayNoPlay));
  Initialize();
  Run(3);
  // The refusal is remembered, so asking again gives no second answer.
  EXPECT_EQ(answers.size(), 1u);

  NotificationService::Async_WaitForSettingsPermission(
      service, [this] { answers.push_back("after all"); }, nullptr);
  Run(0.1f);
  EXPECT_THAT(answers, ElementsAre("no", "after all"));
  EXPECT_EQ(NotificationService::GetPermissionState(), NotificationPermissionState::Enabled);
}

TEST_F(Reminders, ATapIsReportedOnceAndPushWaitsForItsConsent) {
  Initialize();
  Boot();
  NotificationService::SetLocalNotification(NotificationType::Test, 120);
  // The reminder was due after 120 seconds, so it is tapped 45 seconds late, the interaction_time
  // below.
  engine.Frame(165);
  EXPECT_FALSE(NotificationCenter::Tap(3));
  ASSERT_TRUE(NotificationCenter::Tap(10));
  NotificationService::CheckLastNotificationIntent(true);
  // The first check has used up the tap, so this one reports nothing.
  NotificationService::CheckLastNotificationIntent(true);
  Run(2);
  ASSERT_EQ(std::ranges::count(NamesOf(Logged("engagement")), "NotificationOpen"), 1);
  Entry opened = Logged("engagement").back();
  EXPECT_EQ(opened.info, "Test");
  EXPECT_EQ(opened.parameters->Get("interaction_time"), AnalyticsValue(int64_t{45}));
  EXPECT_EQ(opened.parameters->Get("from_background"), AnalyticsValue("True"));
  EXPECT_EQ(Logged("engagement", "push").size() + Logged("suite", "push").size(), 0u);

  Allow(false, true, true);
  // Push is registered on initializing, so a consent given later takes effect with the next call.
  Initialize();
  Run(0.1f);
  EXPECT_EQ(Logged("engagement", "push").size() + Logged("suite", "push").size(), 2u);
}

}  // namespace
}  // namespace game
