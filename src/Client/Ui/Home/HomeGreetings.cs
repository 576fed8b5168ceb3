using Quorrels.UI.Screens;
using VelMora;

namespace Client;

/// <summary>Shows automatic popups, such as earned rewards, news and offers, one at a time when the player returns to the home screen.</summary>
static class HomeGreetings
{
    const float kCheckInterval = 0.2f;
    const int kChecksInFront = 3;

    /// <summary>Earned rewards. All that are due are shown, in this order. Each function returns an action that opens a popup, or null.</summary>
    static readonly Func<HomeScreen, Task<Action?>>[] sEarnedRewards =
    [
        UnseenRewards.LevelUpWhenDue,
        _ => Task.FromResult(TrophyLevelUpScript.WhenDue()),
        _ => Task.FromResult(BattlePassRewardPopup.WhenDue()),
        _ => PumblePassEndReward.WhenDue(),
    ];

    /// <summary>News and reminders. Only the first that is due is shown; the others have to wait for another return.</summary>
    static readonly Func<HomeScreen, Task<Action?>>[] sNews =
    [
        _ => DailyGift.WhenDue(),
        _ => Task.FromResult(GamePromotionsManager.MapUnlockedWhenDue()),
        _ => GamePromotionsManager.WhenDue(GameViewState.Splash),
        home => Task.FromResult(CrateAdvice.ReminderWhenDue(home)),
    ];

    /// <summary>Offers to rent or buy something. They are only checked if there is no news to show.</summary>
    static readonly Func<HomeScreen, Task<Action?>>[] sOffers =
    [
        _ => Task.FromResult(GamePromotionsManager.RentalWhenDue()),
        _ => OfferPopupManager.WhenDue(),
    ];

    /// <summary>Seconds without news, offers and friend requests after the player has closed an automatic popup or left a match early.</summary>
    const float kQuietTime = 30;

    /// <summary>The automatic popup that was opened last. Null until it has appeared.</summary>
    static PopUp? sOpened;
    static double sQuietUntil;
    static bool sHasLeftMatch;

    /// <summary>Last known value of <see cref="HomeScreen.TimesCovered"/>. If that has risen since, the player has opened something else.</summary>
    static int sTimesCovered;

    /// <summary>True while an automatic popup is in front. Banners wait until it is closed.</summary>
    public static bool IsBeingRead => sOpened.IsAlive() && UIManager.Instance.GetTopScreen() == sOpened;

    /// <summary>
    /// True if an automatic popup has been shown since the player returned to the home screen or shortly before, or if they have just left a match early.
    /// Whatever can wait is then shown at a later return.
    /// </summary>
    public static bool HasShownEnough { get; private set; }

    /// <summary>
    /// True at the home screen for a while after the player has closed an automatic popup or left a match early. No friend requests are shown then.
    /// </summary>
    public static bool IsCalmWanted => Clock.AppNow < sQuietUntil && UIManager.Instance.GetTopScreen() is HomeScreen;

    /// <summary>True if the player has a crate, a new level or a new tier of the season pass that hasn't been shown yet.</summary>
    public static bool HasEarned => UnseenRewards.IsAnyDue || IsNewTierDue;

    /// <summary>True if a new tier of the season pass must still be announced. Calling WhenDue opens no popup; it only returns the action that does.</summary>
    static bool IsNewTierDue => BattlePassRewardPopup.WhenDue() != null;

    /// <summary>True while a reward is about to be shown, or while something covers the home screen and automatic popups may still open.</summary>
    public static bool HasPriority
    {
        get
        {
            if (UIManager.Instance.GetScreen<HomeScreen>(ScreenId.HomeScreenId) is not { IsGreeting: true } home) return false;
            return HasEarned || UIManager.Instance.GetTopScreen() != home;
        }
    }

    /// <summary>True if the home screen is in front, no automatic popups will follow, and the player isn't about to press anything.</summary>
    public static bool AreAllShown => UIManager.Instance.GetTopScreen() is HomeScreen { IsGreeting: false, IsPointerAtRest: true } home && IsInFront(home);

    /// <summary>Called when the player leaves a match early or goes home from the tutorial. The home screen then skips news and offers once.</summary>
    public static void OnMatchLeftEarly() => sHasLeftMatch = true;

    /// <summary>
    /// Shows the popups that are due after a return to the home screen, one after the other. News and offers are shown only if nothing else was. As soon as
    /// the player opens anything, the rest waits for the next return.
    /// </summary>
    /// <param name="covered">Value of <see cref="HomeScreen.TimesCovered"/> when the player could first use the home screen.</param>
    public static async Task Show(HomeScreen home, int covered)
    {
        UnseenRewards.ShowMissedRewards();
        // The crate counts as seen even if its popup doesn't open, since it is visible in its slot.
        var crate = UnseenRewards.TakeCrate(home);
        if (sHasLeftMatch) sQuietUntil = Clock.AppNow + kQuietTime;
        // News and offers have to wait if the last popup was closed only a moment ago, or if the player has left a match early.
        HasShownEnough = Clock.AppNow < sQuietUntil;
        sHasLeftMatch = false;
        sTimesCovered = covered;
        if (!await OfferRejoin(home)) return;
        if (!await ShowWhenDue(_ => Task.FromResult(crate), home)) return;
        if (!await ShowWhenDue(_ => Task.FromResult(TutorialManager.NextTourAtHome()), home)) return;
        // Beginners see an announcement only after their earned rewards, with the other news.
        bool isAnnouncementFirst = !HasShownEnough && GameManager.GetInstance().KnowsTheGame();
        if (isAnnouncementFirst && await GamePromotionsManager.WhenDue(GameViewState.Splash) is { } openAnnouncement)
        {
            // The announcement has priority over earned rewards, which wait for the next return.
            HasShownEnough = true;
            await OpenAndWait(openAnnouncement, home);
            return;
        }
        foreach (var find in sEarnedRewards)
            if (!await ShowWhenDue(find, home)) return;
        if (!await ShowWhenDue(_ => CrateAdvice.CheckForCrateTutorial(), home)) return;
        await home.TrophiesHaveLanded();
        if (!HasShownEnough) await ShowNews(home);
    }

    /// <summary>
    /// Asks whether to rejoin the last match or party, if that is possible. Returns false if the player has opened something else, or if the home screen has
    /// closed.
    /// </summary>
    static async Task<bool> OfferRejoin(HomeScreen home)
    {
        // If an attempt to rejoin fails because of the connection, the player is asked again.
        while (await RejoinOffer.WhenDue(home) is { } askToRejoin)
        {
            if (!await AwaitFront(home)) return false;
            // This question is asked even if the player has opened something in the meantime.
            sTimesCovered = home.TimesCovered;
            if (!await OpenAndWait(askToRejoin, home)) return false;
            HasShownEnough = true;
        }
        return true;
    }

    /// <summary>Shows the rewards of a match that arrive while the player is already at the home screen.</summary>
    public static async Task ShowLateRewards(HomeScreen home)
    {
        if (!UnseenRewards.AreRewardsMissed) return;
        sTimesCovered = home.TimesCovered;
        if (!await AwaitPlayer(home)) return;
        UnseenRewards.ShowMissedRewards();
        var crate = UnseenRewards.TakeCrate(home);
        if (await ShowWhenDue(_ => Task.FromResult(crate), home)) await ShowWhenDue(UnseenRewards.LevelUpWhenDue, home);
    }

    /// <summary>Waits until the home screen is in front, then shows a popup if it is due. Returns false if the player has opened something else.</summary>
    static async Task<bool> ShowWhenDue(Func<HomeScreen, Task<Action?>> find, HomeScreen home)
    {
        if (!await AwaitPlayer(home)) return false;
        // Not checked earlier, since a guided tour isn't due while its control is covered.
        if (await find(home) is not { } open) return true;
        if (!await OpenAndWait(open, home)) return false;
        HasShownEnough = true;
        return true;
    }

    /// <summary>Shows the first news that is due. If there is none, shows the first offer that is due, unless offers have to wait.</summary>
    static async Task ShowNews(HomeScreen home)
    {
        foreach (var find in sNews)
        {
            // Waits before it checks whether something is due: the player may open that first, for example the daily gift.
            if (!await AwaitPlayer(home)) return;
            if (await find(home) is not { } openNews) continue;
            // Counts as shown even if the player opens something else first.
            HasShownEnough = true;
            await OpenAndWait(openNews, home);
            return;
        }
        foreach (var find in sOffers)
        {
            if (!MaySell()) return;
            if (!await AwaitPlayer(home)) return;
            if (await find(home) is not { } openOffer) continue;
            HasShownEnough = true;
            OfferPopupManager.OnSaleShown();
            await OpenAndWait(openOffer, home);
            return;
        }

        static bool MaySell() => OfferPopupManager.MaySell && !BattlePassTutorialObject.IsStepDue(BattlePassTutroialSteps.BattlePassTap);
    }

    /// <summary>
    /// Waits until the home screen is in front, opens a popup, and waits until the player is back. Returns false if the player has opened something else first,
    /// or if the home screen has closed.
    /// </summary>
    static async Task<bool> OpenAndWait(Action open, HomeScreen home)
    {
        if (!await AwaitPlayer(home)) return false;
        sOpened = null;
        open();
        int checksInFront = 0;
        // A screen that the player has opened from the popup may take a moment to appear, so several checks in a row must succeed.
        while (home.IsAlive() && checksInFront < kChecksInFront)
        {
            await Clock.Delay(kCheckInterval);
            bool isHomeInFront = IsInFront(home);
            checksInFront = isHomeInFront ? checksInFront + 1 : 0;
            if (sOpened == null && UIManager.Instance.GetTopScreen() is { } front && front != home) sOpened = front;
            bool hasPopupClosed = isHomeInFront && sOpened != null;
            // If another reward is due, it follows at once, before the player opens something.
            if (hasPopupClosed && HasEarned) break;
        }
        sTimesCovered = home.TimesCovered;
        home.OnComeBack();
        sQuietUntil = Clock.AppNow + kQuietTime;
        return home.IsAlive();
    }

    /// <summary>
    /// Waits until the home screen is in front and the pointer rests. Returns false if the player has opened anything since the last automatic popup, even if
    /// it is closed again.
    /// </summary>
    static async Task<bool> AwaitPlayer(HomeScreen home)
    {
        while (home.IsAlive() && !IsReady()) await Clock.Delay(kCheckInterval);
        return home.IsAlive() && home.TimesCovered == sTimesCovered;

        bool IsReady() => IsInFront(home) && home.IsPointerAtRest;
    }

    static async Task<bool> AwaitFront(HomeScreen home)
    {
        while (home.IsAlive() && !IsInFront(home)) await Clock.Delay(kCheckInterval);
        return home.IsAlive();
    }

    /// <summary>Whether the player sees and can use the home screen, without a curtain or a tutorial in front of it.</summary>
    static bool IsInFront(HomeScreen home)
    {
        var screens = UIManager.Instance;
        bool isOnTop = screens is { IsBusy: false } && screens.GetTopScreen() == home;
        if (!isOnTop || Fader.IsClosed) return false;
        bool isGuided = CrateTutorial.Instance?.IsTutorialPlaying() == true || TutorialManager.Instance?.IsTutorialInProgress() == true;
        return !isGuided;
    }
}
