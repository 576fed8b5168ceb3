using Quorrels.UI.Screens;
using VelMora;

namespace Client;

/// <summary>What home shows unasked when the player comes back, one at a time.</summary>
static class HomeGreetings
{
    const float kLooksEvery = 0.2f;
    const int kSureAfter = 3;

    /// <summary>What the player has earned: all of it, in this order. Each answers how to open what is due, or null.</summary>
    static readonly Func<HomeScreen, Task<Action?>>[] sEarned =
    [
        UnseenRewards.LevelUpWhenDue,
        _ => Task.FromResult(TrophyLevelUpScript.WhenDue()),
        _ => Task.FromResult(BattlePassRewardPopup.WhenDue()),
        _ => PumblePassEndReward.WhenDue(),
    ];

    /// <summary>What merely wants his attention: only the first that is due. The others have their turn when he comes back another time.</summary>
    static readonly Func<HomeScreen, Task<Action?>>[] sNews =
    [
        DailyGift.WhenDue,
        _ => Task.FromResult(GamePromotionsManager.MapUnlockedWhenDue()),
        _ => GamePromotionsManager.WhenDue(GameViewState.Splash),
        home => Task.FromResult(CrateAdvice.ReminderWhenDue(home)),
    ];

    /// <summary>What wants to be rented or bought. It waits while a hand shows him the way to what he has won.</summary>
    static readonly Func<HomeScreen, Task<Action?>>[] sOffers =
    [
        _ => Task.FromResult(GamePromotionsManager.RentalWhenDue()),
        _ => OfferPopupManager.WhenDue(),
    ];

    /// <summary>So many seconds after that the request of a friend may come, too.</summary>
    const float kCalm = 30;

    static PopUp? sOpened;
    static double sCalmUntil;
    static bool sHasBrokenOff;

    /// <summary>How often home had been covered when all that covered it had come unasked.</summary>
    static int sCovered;

    /// <summary>The player reads what came unasked: banners wait.</summary>
    public static bool IsBeingRead => sOpened.IsAlive() && UIManager.Instance.GetTopScreen() == sOpened;

    /// <summary>Something has come at this return, or the player wants none of it: what can wait comes at another.</summary>
    public static bool HasToldEnough { get; private set; }

    /// <summary>He has just closed something that came unasked, or broken off a match: the next banner leaves him a moment.</summary>
    public static bool IsCalmWanted => Clock.AppNow < sCalmUntil && UIManager.Instance.GetTopScreen() is HomeScreen;

    /// <summary>A crate, a level or a tier of the pass that he has not been told of yet: it comes as soon as he is at home.</summary>
    public static bool HasEarned => UnseenRewards.IsAnyDue || BattlePassRewardPopup.WhenDue() != null;

    /// <summary>It is about to come, or he reads it.</summary>
    public static bool ComesFirst => UIManager.Instance.GetScreen<HomeScreen>(ScreenId.HomeScreenId) is { IsGreeting: true } home
        && (HasEarned || UIManager.Instance.GetTopScreen() != home);

    /// <summary>The player looks at home, has been told all that was due there, and is not about to press something.</summary>
    public static bool AreOver => UIManager.Instance.GetTopScreen() is HomeScreen { IsGreeting: false, IsHandAtRest: true } home && IsInFront(home);

    /// <summary>Who breaks off a match has had enough for now: at home he finds only what is his.</summary>
    public static void OnMatchBrokenOff() => sHasBrokenOff = true;

    /// <summary>
    /// A match to go back to comes first, then the crate of the last one, a guided tour, what he has earned and the lesson. Only who has seen none of it
    /// hears news; but that of the season comes once before what he has earned, which waits for his next return. So does all of it as soon as he opens
    /// something himself, such as the modes: nothing comes between a tap and what he wants.
    /// </summary>
    /// <param name="covered">How often home had been when the player could first touch it.</param>
    public static async Task Show(HomeScreen home, int covered)
    {
        UnseenRewards.TellPay();
        // whoever goes on before has seen it in its slot
        var crate = UnseenRewards.TakeCrate(home);
        if (sHasBrokenOff) sCalmUntil = Clock.AppNow + kCalm;
        // a look at the heroes makes no new return of it
        (HasToldEnough, sHasBrokenOff, sCovered) = (Clock.AppNow < sCalmUntil, false, covered);
        // a try that the line didn't survive is followed by another, as long as the match is there
        while (await RejoinOffer.WhenDue(home) is { } ask)
        {
            if (!await IsInFrontAtLast(home)) return;
            sCovered = home.TimesCovered;
            if (!await Opened(ask, home)) return;
            HasToldEnough = true;
        }
        if (!await ShownIfDue(_ => Task.FromResult(crate), home)) return;
        if (!await ShownIfDue(_ => Task.FromResult(TutorialManager.WhenDueAtHome()), home)) return;
        if (!HasToldEnough && GameManager.GetInstance().KnowsTheGame() && await GamePromotionsManager.WhenDue(GameViewState.Splash) is { } season)
        {
            HasToldEnough = true;
            await Opened(season, home);
            return;
        }
        foreach (var find in sEarned)
            if (!await ShownIfDue(find, home)) return;
        if (!await ShownIfDue(_ => CrateAdvice.CheckForCrateTutorial(), home)) return;
        await home.TrophiesHaveLanded();
        if (!HasToldEnough) await ShowNews(home);
    }

    /// <summary>A match has paid him only now that he is at home: he sees it as soon as he looks there.</summary>
    public static async Task ShowPay(HomeScreen home)
    {
        if (!UnseenRewards.IsPayDue) return;
        sCovered = home.TimesCovered;
        if (!await IsLookedAt(home)) return;
        UnseenRewards.TellPay();
        var crate = UnseenRewards.TakeCrate(home);
        if (await ShownIfDue(_ => Task.FromResult(crate), home)) await ShownIfDue(UnseenRewards.LevelUpWhenDue, home);
    }

    /// <summary>Waits until the player looks at home, asks what is due and opens it. False when he went on.</summary>
    static async Task<bool> ShownIfDue(Func<HomeScreen, Task<Action?>> find, HomeScreen home)
    {
        if (!await IsLookedAt(home)) return false;
        // asked before that, no tour would be due: its control is covered
        if (await find(home) is not { } open) return true;
        if (!await Opened(open, home)) return false;
        HasToldEnough = true;
        return true;
    }

    static async Task ShowNews(HomeScreen home)
    {
        foreach (var find in sNews.Concat(sOffers))
        {
            bool isSale = sOffers.Contains(find);
            if (isSale && (!OfferPopupManager.MaySell || BattlePassTutorialObject.IsStepDue(BattlePassTutroialSteps.BattlePassTap))) return;
            // what he has opened himself meanwhile, such as the gift of the day, is due no more
            if (!await IsLookedAt(home)) return;
            if (await find(home) is not { } open) continue;
            HasToldEnough = true;
            if (isSale) OfferPopupManager.OnSaleShown();
            await Opened(open, home);
            return;
        }
    }

    /// <summary>Waits until the player looks at home, opens it, and waits for him again. False when he went on: he is greeted anew when he returns.</summary>
    static async Task<bool> Opened(Action open, HomeScreen home)
    {
        if (!await IsLookedAt(home)) return false;
        sOpened = null;
        open();
        int looks = 0;
        // what he has tapped may take a moment to open, also where a tour leads
        while (home.IsAlive() && looks < kSureAfter)
        {
            await Clock.Delay(kLooksEvery);
            looks = IsInFront(home) ? looks + 1 : 0;
            if (sOpened == null && UIManager.Instance.GetTopScreen() is { } front && front != home) sOpened = front;
            // after a page, what else he has earned follows before he turns to something
            if (looks > 0 && sOpened != null && HasEarned) break;
        }
        sCovered = home.TimesCovered;
        home.OnComeBack();
        sCalmUntil = Clock.AppNow + kCalm;
        return home.IsAlive();
    }

    /// <summary>Waits until the player does, and does nothing else; false when he went on, even if he has come back from there.</summary>
    static async Task<bool> IsLookedAt(HomeScreen home)
    {
        while (home.IsAlive() && !(IsInFront(home) && home.IsHandAtRest)) await Clock.Delay(kLooksEvery);
        return home.IsAlive() && home.TimesCovered == sCovered;
    }

    static async Task<bool> IsInFrontAtLast(HomeScreen home)
    {
        while (home.IsAlive() && !IsInFront(home)) await Clock.Delay(kLooksEvery);
        return home.IsAlive();
    }

    static bool IsInFront(HomeScreen home) =>
        UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() == home && !Fader.IsShut
        && CrateTutorial.Instance?.IsTutorialPlaying() != true && TutorialManager.Instance?.IsTutorialInProgress() != true;
}
