using System.Collections;
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Celebrates a promotion in the trophy league: the old shield is pulled off the stage, and the new one comes down.</summary>
public sealed class TrophyLevelUpScript : PopUp
{
    const string kNewLeague = "league", kNewDivision = "clevel", kOldLeague = "pleague", kOldDivision = "plevel";

    /// <summary>Seconds after which a tap can end the animation. The new shield is visible by then.</summary>
    const float kMinShownTime = 1.2f;

    /// <summary>Seconds until the animation pulls the old shield away, and from then until the new shield has come down.</summary>
    const float kPullDelay = 0.25f, kLandingDelay = 0.6f;

    [Field] Label leagueName = null!;
    [Field] Label currentLevel = null!;
    [Field] Label lastLevel = null!;
    [Field] Image currentSprite = null!;
    [Field] Image preSprite = null!;
    [Field] Animator mTimeline = null!;
    [Field] Skeleton mMe = null!;
    [Field] Button mSkip = null!;
    [Field] List<Node> mCannons = [];

    static ProfileManager Profile => GameManager.GetInstance().ProfileManager;

    /// <summary>
    /// Returns an action that celebrates the player's promotion, or null if there is none to celebrate. Promotions within the lowest league aren't celebrated.
    /// </summary>
    public static Action? WhenDue()
    {
        var stats = ProfileStats.Mine;
        int league = stats.GetTrophyLeague(), division = stats.GetTrophyLeagueDivision();
        if (league == 0) return null;
        // The stored league is -1 until the home screen has opened for the first time.
        if (Profile.CurrentLeague < 0) return null;
        // The stored division is the highest so far, so returning to a division isn't celebrated again.
        if (Profile.CurrentDivision >= division) return null;
        return () => ShowFxAnimation(league, division);
    }

    static void ShowFxAnimation(int league, int division)
    {
        UIManager.Instance.QueuePush(ScreenId.TrophyLeagueLevelUpScreenId,
            new() { [kNewLeague] = league, [kNewDivision] = division, [kOldLeague] = Profile.CurrentLeague, [kOldDivision] = Profile.CurrentDivision });
        Profile.CurrentLeague = league;
        Profile.CurrentDivision = division;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated?.Invoke();
    }

    /// <summary>Lets a tap close the screen, but not at once: a tap right after it has opened may have been meant for the screen below.</summary>
    public override void OnSetup() => mSkip.Tapped += () =>
    {
        if (mTimeline.Time >= kMinShownTime) Close();
    };

    public override void OnPush(Data data)
    {
        PushFinished();
        int league = data.Get<int>(kNewLeague);
        leagueName.Text = ScriptLocalization.Get(GameSettingsManager.ConfigDetails.GetTrophyLeagueName(league)).ToUpperInvariant();
        currentSprite.Sprite = TrophyLeagueUIData.GetCrateUIData(league).LargeSprite;
        preSprite.Sprite = TrophyLeagueUIData.GetCrateUIData(data.Get<int>(kOldLeague)).LargeSprite;
        currentLevel.Text = NumberOf(data.Get<int>(kNewDivision));
        lastLevel.Text = NumberOf(data.Get<int>(kOldDivision));
        AvatarManager.Instance.ShowHero(GameManager.GetInstance().CurrentHero, mMe, "idle_victory", loop: true).Forget();
        Run(Play());
    }

    public override void OnPop() => PopFinished();

    /// <summary>Number of the division within its league, counted from 1; empty if it has none.</summary>
    static string NumberOf(int division)
    {
        int number = GameSettingsManager.ConfigDetails.GetTrophyLeagueDivisionValue(division);
        return number > 0 ? number.ToString(CultureInfo.InvariantCulture) : "";
    }

    IEnumerator Play()
    {
        yield return Wait.Seconds(kPullDelay);
        QZ_SoundManager.Instance.PlayAudioClip("Rope_Fall");
        yield return Wait.Seconds(kLandingDelay);
        QZ_SoundManager.Instance.PlayAudioClip("Crowd");
        QZ_SoundManager.Instance.PlayBeside("Crown_Lands");
        QZ_SoundManager.Instance.PlayBeside("Level_Up");
        foreach (var cannon in mCannons) cannon.Active = true;
        yield return Wait.Until(() => mTimeline.Time >= mTimeline.Duration);
        Close();
    }

    void Close() => UIManager.Instance.CloseScreen(id);
}
