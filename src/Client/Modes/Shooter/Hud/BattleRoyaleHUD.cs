using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The top of the screen in a royale: who is left, and what the storm is about to do.</summary>
public sealed class BattleRoyaleHUD : Component
{
    const float kFades = 0.5f, kStays = 3, kTipStays = 5;
    const int kWarnsAt = 3;
    const string kPowerUpTip = "POWERUP_STACK", kStormTip = "STORM_WARNING";

    [Field] Node mKillCountWidget = null!;
    [Field] Node mPlayerCountWidget = null!;
    [Field] Node mTimerWidget = null!;
    [Field] Label alivePlayesCount = null!;
    [Field] Label killCount = null!;
    [Field] Label playersRemaining = null!;
    [Field] Label nextRingTimer = null!;
    [Field] Label stormWaringText = null!;
    [Field] Label squdRemainingLabel = null!;
    [Field] Node finalShowDown = null!;
    [Field] FadeGroup tutorialPanel = null!;

    /// <summary>Beside the pockets; the storm is explained under its clock.</summary>
    [Field] TrayPlace mPocketsPlace = null!;
    [Field] Label tutorialTile = null!;
    [Field] Label tutorialMessage = null!;
    [Field] Color stormTextColor = Color.White;
    [Field] Color powerUpTextColor = Color.White;

    bool stormWarningShown, SquadsRemainingShown, mFinalShown;
    (string Term, int Second) mShownTime;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static bool Watches => Room.MyPlayer().IsSpectator();
    static bool IsOut => Watches || Room.MyPlayer().GetNumberOfLives() < 1;

    /// <summary>Once: the counts are told again and again while two are left, also while this is hidden.</summary>
    bool CanShowFinal => !mFinalShown && Node.IsActive && Room.IsMatchRunning() && !MatchFamilies.AreResultsOpen;

    /// <summary>In the middle; the storm is announced beside its clock.</summary>
    public bool IsTalking => squdRemainingLabel.Node.Parent!.Active;

    public static int GetPlayersLeft() => Room.Players().Count(player => !player.IsEleminated() && !player.IsSpectator() && player.GetNumberOfLives() > 0);

    public static int GetSquadLeft() => Room.Game().FindOne<PumbleWarComp>(Types.PUMBLE_WAR)?.SquadIds.Count(id => Room.IsSquadAlive(id)) ?? 0;

    public void UpdateKillCount(int kills) => Show(killCount, $"{kills}");

    public void UpdatePlayersRemaining(int remainingPlayers)
    {
        if (!Game.IsSquadBRGameMode())
        {
            Show(playersRemaining, $"{remainingPlayers} {ScriptLocalization.Get(remainingPlayers == 1 ? "PLAYER REMAINING" : "PLAYERS REMAINING")}");
            if (remainingPlayers == 2 && CanShowFinal) Run(ShowFinalShowDown(0));
            return;
        }
        SetSquadCount();
        int squads = GetSquadLeft();
        if (squads == 2 && CanShowFinal) Run(ShowFinalShowDown(1));
        else if (squads == 3 && !SquadsRemainingShown && Room.IsMatchRunning()) ShowSquadsRemainingMsg(squads);
    }

    protected override void OnFirstFrame()
    {
        bool squads = Game.IsSquadBRGameMode();
        mKillCountWidget.Active = !squads && !Watches;
        mPlayerCountWidget.Active = squads;
        if (!Watches) Run(ShowTutorialMessage(8, kPowerUpTip));
    }

    protected override void OnDestroyed() => ShoutPopUp.KeepLaneFor(null, 0);

    protected override void OnFrame()
    {
        if (StormHandler.Instance is not { } storm) return;
        bool closes = storm.WaveTimer is { IsRunning: true }, waits = !closes && storm.CoolDownTimer is { IsRunning: true };
        mTimerWidget.Active = closes || waits;
        if (closes) UpdateStormClosingTimer(storm.WaveTimer!.TimeLeft / 1000);
        else if (waits) UpdateNextRingTimer(storm.CoolDownTimer!.TimeLeft / 1000);
    }

    static void Show(Label count, string text)
    {
        if (count.Text == text) return;
        count.Text = text;
        Tween.StopAll(count.Node, finish: true);
        count.Node.Punch(new(0.12f, 0.12f), 0.3f);
    }

    /// <summary>Opens the strip that a text stands on for a while, in the place of the last one.</summary>
    void Say(Label label, string text)
    {
        Hush();
        var strip = label.Node.Parent!.Get<FadeGroup>()!;
        label.Text = text;
        strip.Node.Active = true;
        strip.Node.Scale = new(0.6f, 1);
        strip.Alpha = 0;
        strip.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        strip.FadeTo(1, kFades);
        strip.FadeTo(0, kFades).After(kStays).OnEnd(() => strip.Node.Active = false);
    }

    void Hush()
    {
        foreach (var strip in (Node[])[stormWaringText.Node.Parent!, squdRemainingLabel.Node.Parent!])
        {
            Tween.StopAll(strip);
            strip.Active = false;
        }
    }

    void SetSquadCount()
    {
        int squads = GetSquadLeft();
        Show(playersRemaining, $"{squads} {ScriptLocalization.Get(squads == 1 ? "SQUAD ALIVE" : "SQUADS ALIVE")}");
        Show(alivePlayesCount, $"{GetPlayersLeft()}");
    }

    void UpdateStormClosingTimer(int timeLeft)
    {
        stormWarningShown = false;
        ShowTime("Storm Closing in ", timeLeft);
    }

    void UpdateNextRingTimer(int timeLeft)
    {
        ShowTime("NEXT STORM IN ", timeLeft);
        if (timeLeft <= kWarnsAt && !stormWarningShown) ShowStormWaring();
    }

    void ShowTime(string term, int left)
    {
        if ((term, left) == mShownTime) return;
        mShownTime = (term, left);
        nextRingTimer.Text = $"{ScriptLocalization.Get(term).Trim().ToUpperInvariant()} <color=#FF6200>{left / 60:00}:{left % 60:00}</color>";
        if (left <= kWarnsAt) nextRingTimer.Node.Punch(new(0.1f, 0.1f), 0.3f);
    }

    void ShowStormWaring()
    {
        stormWarningShown = true;
        if (MatchFamilies.AreResultsOpen) return;
        QZ_SoundManager.Instance.PlayAudioClip("Storm_Warning");
        Say(stormWaringText, ScriptLocalization.Get("STORM IS APPROACHING"));
        if (!Watches) Run(ShowTutorialMessage(2, kStormTip));
    }

    void ShowSquadsRemainingMsg(int iSquadLeft)
    {
        SquadsRemainingShown = true;
        Say(squdRemainingLabel, $"{iSquadLeft} {ScriptLocalization.Get("SQUADS REMAINING<color=#FFFF00>, GET READY!</color>")}");
    }

    IEnumerator ShowFinalShowDown(float fDelay)
    {
        mFinalShown = true;
        yield return Wait.Seconds(fDelay);
        // whoever has just finished a squad reads that first
        yield return Wait.Until(() => !ShoutPopUp.IsLaneTaken);
        ShoutPopUp.KeepLaneFor(this, kStays + kFades);
        Hush();
        PWConsoleMessageScript.Instance?.HideConsoleMessage();
        QZ_SoundManager.Instance.PlayAudioClip("Final_Round");
        PWGameManager.Instance?.PlayTension();
        (finalShowDown.Active, finalShowDown.Scale) = (true, new(1.5f, 1.5f));
        finalShowDown.ScaleTo(1, 1, 0.18f);
        yield return Wait.Seconds(kStays);
        finalShowDown.Rect!.SlideTo(null, 400, kFades).With(Ease.InBack).OnEnd(() => finalShowDown.Active = false);
    }

    IEnumerator ShowTutorialMessage(int delay, string tutorialType)
    {
        yield return Wait.Seconds(delay);
        if (IsOut || EventTips.Message(tutorialType) is not { Title.Length: > 0 } tip || Game.ProfileManager is not { } profile) yield break;
        bool isStorm = tutorialType == kStormTip;
        if ((isStorm ? profile.StormFTUEShowCount : profile.PowerUpFTUEShowCount) >= tip.MaxShowCount) yield break;
        (tutorialTile.Text, tutorialTile.Color) = (ScriptLocalization.Get(tip.Title), isStorm ? stormTextColor : powerUpTextColor);
        tutorialMessage.Text = ScriptLocalization.Get(tip.Message ?? "");
        mPocketsPlace.Enabled = !isStorm;
        tutorialPanel.FadeTo(1, kFades);
        double end = Clock.Now + kTipStays;
        yield return Wait.Until(() => Clock.Now >= end || IsOut); // who watches has another name to read there
        if (isStorm) profile.StormFTUEShowCount++;
        else profile.PowerUpFTUEShowCount++;
        tutorialPanel.FadeTo(0, kFades);
    }
}
