using Protocol.Rooms;

namespace Client;

/// <summary>Shows short hints during a player's first team matches, each of them once.</summary>
public sealed class IngameOnboardingManager : Component
{
    /// <summary>Keys of the local storage that note which hints were shown, in the order of <see cref="INGAME_PROMT_MSG"/>.</summary>
    static readonly string[] listKeys = ["sIntro", "Kill", "Respawn", "grass", "mystery", "giant", "life"];

    /// <summary>Lines of each hint, in the same order.</summary>
    static readonly string[][] listOfListMsg =
    [
        ["Welcome to Team Deathmatch", "Eliminate opponents to score points", "First team to score {0} points wins"],
        ["Good Job! Your team gets 10 points for each kill."],
        ["Each hero has {0} lives. You have {1} more lives remaining."],
        ["Hiding in bushes heals your health"],
        ["Watch out for Mystery Power for Special drops!"],
        ["Use this Power to become a Giant and wreak Havoc!"],
        ["This gives you an extra life"],
    ];

    static readonly string[] sIntroWithLives = ["Welcome to Team Deathmatch", "Eliminate all lives of your enemies to win"];
    static readonly string[] sOneLifeLeft = ["Each hero has {0} lives. You have {1} more life remaining."];

    const string kLeadHint = "A lead of {0} points wins too";

    static IngameOnboardingManager? _instance;

    double mReadUntil;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public static IngameOnboardingManager GetInstance()
    {
        if (!_instance.IsAlive()) _instance = new Node(nameof(IngameOnboardingManager)).Add<IngameOnboardingManager>();
        return _instance;
    }

    public void ShowMsg(INGAME_PROMT_MSG hint, float delay)
    {
        if (hint == INGAME_PROMT_MSG.NONE || !IsCanShowOnboarding() || !Game.IsTDMGameMode()) return;
        // "IsLive" means that the number of lives is limited. Players without lives only watch.
        if (Game.IsLive && Room.MyPlayer().GetNumberOfLives() < 1) return;
        string key = listKeys[(int)hint];
        if (IsOnboardingShowed(key)) return;
        // A hint that is being read isn't interrupted, since there will be another occasion for the new one. Only the first respawn can't wait.
        if (Clock.Now < mReadUntil && hint != INGAME_PROMT_MSG.FIRST_RESPAWN_AFTER_DEATH) return;
        SetOnboardingShowed(key, value: true);
        if (UIManager.Instance.GetScreen(ScreenId.IngameOnboardingMsgId) is not null) UIManager.Instance.CloseScreenById(ScreenId.IngameOnboardingMsgId.name);
        var lines = LinesOf(hint);
        mReadUntil = Clock.Now + delay + lines.Count * QZ.UI.IngameOnboardingMsgPopup.kReadingTime;
        QZ.UI.IngameOnboardingMsgPopup.Open(lines, delay);
    }

    public static bool IsCanShowOnboarding() => Game.ProfileManager is { InGameOnboardingCount: >= 0 } && GameSettingsManager.ConfigDetails.InGameOnboarding;

    public static bool IsOnboardingShowed(string key) => LocalStorage.Instance.HasKey(key) && LocalStorage.Instance.GetBool(key);

    public static void SetOnboardingShowed(string key, bool value) => LocalStorage.Instance.SetBool(key, value);

    /// <summary>Counts down the team matches in which hints are given.</summary>
    protected override void OnEnabled()
    {
        if (Game.IsTDMGameMode() && Game.ProfileManager is { } profile) profile.InGameOnboardingCount--;
    }

    /// <summary>Closes the hint if the player leaves the match, so that it doesn't stay open on the home screen.</summary>
    protected override void OnDestroyed()
    {
        if (UIManager.Instance.IsAlive()) UIManager.Instance.CloseScreen(ScreenId.IngameOnboardingMsgId, playAnimation: false);
    }

    /// <summary>The lines of a hint, with the numbers of this match filled in.</summary>
    static List<string> LinesOf(INGAME_PROMT_MSG hint)
    {
        if (hint == INGAME_PROMT_MSG.INTRO) return IntroLines();
        Actor? me = Room.MyPlayer();
        int lives = me.GetNumberOfLives();
        bool isLastLife = hint == INGAME_PROMT_MSG.FIRST_RESPAWN_AFTER_DEATH && lives == 1;
        string[] lines = isLastLife ? sOneLifeLeft : listOfListMsg[(int)hint];
        return [.. lines.Select(line => ScriptLocalization.Format(line, me.GetMaxLives(), lives))];
    }

    static List<string> IntroLines()
    {
        if (Game.IsLive) return [.. sIntroWithLives.Select(line => ScriptLocalization.Get(line))];
        string[] lines = listOfListMsg[(int)INGAME_PROMT_MSG.INTRO];
        List<string> texts = [.. lines.Select(line => ScriptLocalization.Format(line, Room.GetWinScoreThreshold()))];
        int winningLead = Room.GetTeamScoreDiffToWin();
        if (winningLead > 0) texts.Add(ScriptLocalization.Format(kLeadHint, winningLead));
        return texts;
    }
}
