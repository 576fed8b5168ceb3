using Quorrels.UI.Screens;
using VelMora;

namespace Client;

/// <summary>What home shows unasked when the player comes back, one at a time.</summary>
static class HomeGreetings
{
    const float kLooksEvery = 0.2f;
    const int kSureAfter = 3;

    /// <summary>In this order. Each answers how to open what is due, or null; the next is asked when the player is back at home.</summary>
    static readonly Func<HomeScreen, Task<Action?>>[] sNews =
    [
        UnseenRewards.CrateWhenDue,
        UnseenRewards.LevelUpWhenDue,
        _ => Task.FromResult(TrophyLevelUpScript.WhenDue()),
        CrateAdvice.CheckForCrateTutorial,
        _ => PumblePassEndReward.WhenDue(),
        DailyGift.WhenDue,
        _ => Task.FromResult(GamePromotionsManager.MapUnlockedWhenDue()),
        _ => GamePromotionsManager.WhenDue(GameViewState.Splash),
    ];

    /// <summary>Offers and rentals come last, and only the first that has something.</summary>
    static readonly Func<HomeScreen, Task<Action?>>[] sOffers =
    [
        _ => Task.FromResult(GamePromotionsManager.RentalWhenDue()),
        _ => OfferPopupManager.WhenDue(),
    ];

    static PopUp? sOpened;

    /// <summary>The player reads what came unasked: banners wait.</summary>
    public static bool IsBeingRead => sOpened.IsAlive() && UIManager.Instance.GetTopScreen() == sOpened;

    /// <summary>A match to go back to comes first, then a guided tour, then the news, and at last one offer.</summary>
    public static async Task Show(HomeScreen home)
    {
        // a try that the line didn't survive is followed by another, as long as the match is there
        while (await RejoinOffer.WhenDue(home) is { } ask)
            if (!await Opened(ask, home)) return;
        // asked before that, no tour would be due: its control is covered
        if (!await IsLookedAt(home)) return;
        var tour = TutorialManager.WhenDueAtHome();
        if (tour != null && !await Opened(tour, home)) return;
        foreach (var find in sNews)
        {
            // what he has opened himself meanwhile, such as the gift of the day, is due no more
            if (!await IsLookedAt(home)) return;
            if (await find(home) is { } open && !await Opened(open, home)) return;
        }
        // where a tour has led the player, nothing is offered to him
        if (tour != null) return;
        foreach (var find in sOffers)
        {
            if (await find(home) is not { } open) continue;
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
        // what he has tapped may take a moment to open
        for (int looks = 0; home.IsAlive() && looks < kSureAfter; looks = IsInFront(home) ? looks + 1 : 0)
        {
            await Clock.Delay(kLooksEvery);
            if (sOpened == null && UIManager.Instance.GetTopScreen() is { } front && front != home) sOpened = front;
        }
        return home.IsAlive();
    }

    /// <summary>Waits until the player does; false when he went on.</summary>
    static async Task<bool> IsLookedAt(HomeScreen home)
    {
        while (home.IsAlive() && !IsInFront(home)) await Clock.Delay(kLooksEvery);
        return home.IsAlive();
    }

    static bool IsInFront(HomeScreen home) =>
        UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() == home && CrateTutorial.Instance?.IsTutorialPlaying() != true
        && TutorialManager.Instance?.IsTutorialInProgress() != true;
}
