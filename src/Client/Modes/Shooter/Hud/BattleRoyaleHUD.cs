/*
 * Turns the storm timers into a countdown on each frame, while the counts change only when
 * UpdateKillCount or UpdatePlayersRemaining is called. Announcements that have to wait, the final
 * showdown and the tutorial hints, run as coroutines and check the state again after their delay
 * where it may have changed. Flags keep an announcement from starting twice. The storm warning and
 * the squad message both go through ShowMessage, so the newer one replaces the older, and the
 * final showdown clears both.
 */
using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The top of the screen in a battle royale: how many players or squads are left, and the countdown to the storm.</summary>
public sealed class BattleRoyaleHUD : Component
{
    const float kFadeTime = 0.5f, kStayTime = 3, kTipTime = 5;
    /// <summary>
    /// Also the point from which the countdown punches on each new second, both before a storm and
    /// while it closes.
    /// </summary>
    const int kWarningSeconds = 3;
    /// <summary>
    /// Types by which EventTips finds the hint. The storm type also selects the counter and the
    /// look of the panel.
    /// </summary>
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

    /// <summary>With mouse and keyboard, puts the hint on power-ups next to the power-up slots.</summary>
    [Field] TrayPlace mPocketsPlace = null!;
    [Field] Label tutorialTile = null!;
    [Field] Label tutorialMessage = null!;
    [Field] Color stormTextColor = Color.White;
    [Field] Color powerUpTextColor = Color.White;

    /// <summary>
    /// The storm flag is cleared again while a storm closes; the other two stay set once their
    /// announcement has been made.
    /// </summary>
    bool stormWarningShown, SquadsRemainingShown, mFinalShown;
    (string Term, int Second) mShownTime;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static bool IsWatching => Room.MyPlayer().IsSpectator();
    static bool IsOut => IsWatching || Room.MyPlayer().GetNumberOfLives() < 1;

    /// <summary>True if the final showdown can be announced now, and hasn't been announced yet.</summary>
    bool CanShowFinal => !mFinalShown && Node.IsActive && Room.IsMatchRunning() && !MatchFamilies.AreResultsOpen;

    /// <summary>True while the screen announces that three squads are left.</summary>
    public bool IsShowingMessage => squdRemainingLabel.Node.Parent!.Active;

    public static int GetPlayersLeft() => Room.Players().Count(player => !player.IsEleminated() && !player.IsSpectator() && player.GetNumberOfLives() > 0);

    /// <summary>
    /// Gives 0 if the game has no such component, and UpdatePlayersRemaining announces nothing at
    /// 0.
    /// </summary>
    public static int GetSquadLeft() => Room.Game().FindOne<PumbleWarComp>(Types.PUMBLE_WAR)?.SquadIds.Count(id => Room.IsSquadAlive(id)) ?? 0;

    public void UpdateKillCount(int kills) => Show(killCount, $"{kills}");

    /// <summary>Shows how many players or squads are left. Announces the final showdown of the last two, and before that the last three squads.</summary>
    /// <param name="remainingPlayers">Not used in a squad battle royale, where the squads are counted here.</param>
    public void UpdatePlayersRemaining(int remainingPlayers)
    {
        if (!Game.IsSquadBRGameMode())
        {
            string term = remainingPlayers == 1 ? "PLAYER REMAINING" : "PLAYERS REMAINING";
            Show(playersRemaining, $"{remainingPlayers} {ScriptLocalization.Get(term)}");
            if (remainingPlayers == 2 && CanShowFinal) Run(ShowFinalShowDown(fDelay: 0));
            return;
        }
        SetSquadCount();
        int squads = GetSquadLeft();
        // The counts are compared for equality, so a drop from four squads straight to two skips
        // the message for three, and a drop from three to one skips the showdown.
        if (squads == 2 && CanShowFinal) Run(ShowFinalShowDown(fDelay: 1));
        else if (squads == 3 && !SquadsRemainingShown && Room.IsMatchRunning()) ShowSquadsRemainingMsg(squads);
    }

    protected override void OnFirstFrame()
    {
        bool isSquadMode = Game.IsSquadBRGameMode();
        mKillCountWidget.Active = !isSquadMode && !IsWatching;
        // Without squads, playersRemaining already shows the number of players.
        mPlayerCountWidget.Active = isSquadMode;
        if (!IsWatching) Run(ShowTutorialMessage(delay: 8, kPowerUpTip));
    }

    /// <summary>Frees the place that the final showdown has reserved for its announcement.</summary>
    protected override void OnDestroyed() => BannerPopUp.ReserveFor(speaker: null, seconds: 0);

    protected override void OnFrame()
    {
        // Without a storm handler the timer widget keeps the state it had.
        if (StormHandler.Instance is not { } storm) return;
        bool isClosing = storm.WaveTimer is { IsRunning: true };
        // A closing storm takes precedence if both timers run.
        bool isWaiting = !isClosing && storm.CoolDownTimer is { IsRunning: true };
        mTimerWidget.Active = isClosing || isWaiting;
        // The division drops the fraction: 3999 gives 3, so the last seconds begin just below
        // 4000, and 0 is shown during the final second.
        if (isClosing) UpdateStormClosingTimer(storm.WaveTimer!.TimeLeft / 1000);
        else if (isWaiting) UpdateNextRingTimer(storm.CoolDownTimer!.TimeLeft / 1000);
    }

    static void Show(Label count, string text)
    {
        // An unchanged number must not punch again, since callers may report the same count
        // repeatedly.
        if (count.Text == text) return;
        count.Text = text;
        // Finishing the running punch first lets the next one start from the label's normal size,
        // so quick changes don't add up.
        Tween.StopAll(count.Node, finish: true);
        count.Node.Punch(new(0.12f, 0.12f), time: 0.3f);
    }

    /// <summary>Shows a text in the label for some seconds, in place of the last message.</summary>
    void ShowMessage(Label label, string text)
    {
        // Also stops the pending fade-out of an earlier message, which would otherwise switch off
        // the strip while the new text is being read.
        HideMessages();
        var strip = label.Node.Parent!.Get<FadeGroup>()!;
        label.Text = text;
        strip.Node.Active = true;
        strip.Node.Scale = new(0.6f, 1);
        strip.Alpha = 0;
        strip.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        strip.FadeTo(1, kFadeTime);
        // Switching the strip off at the end is also what makes IsShowingMessage false again.
        strip.FadeTo(0, kFadeTime).After(kStayTime).OnEnd(() => strip.Node.Active = false);
    }

    void HideMessages()
    {
        foreach (var strip in (Node[])[stormWaringText.Node.Parent!, squdRemainingLabel.Node.Parent!])
        {
            Tween.StopAll(strip);
            // Needed here because the fade-out that would have switched the strip off has just
            // been stopped.
            strip.Active = false;
        }
    }

    void SetSquadCount()
    {
        int squads = GetSquadLeft();
        string term = squads == 1 ? "SQUAD ALIVE" : "SQUADS ALIVE";
        Show(playersRemaining, $"{squads} {ScriptLocalization.Get(term)}");
        Show(alivePlayesCount, $"{GetPlayersLeft()}");
    }

    void UpdateStormClosingTimer(int secondsLeft)
    {
        stormWarningShown = false; // the next storm gets a warning of its own
        ShowTime("Storm Closing in ", secondsLeft);
    }

    void UpdateNextRingTimer(int secondsLeft)
    {
        ShowTime("NEXT STORM IN ", secondsLeft);
        // Comparing with <= still gives the warning if a frame skips the exact second, and the
        // flag limits it to one per countdown.
        if (secondsLeft <= kWarningSeconds && !stormWarningShown) ShowStormWaring();
    }

    void ShowTime(string term, int secondsLeft)
    {
        // Called on each frame, but goes on only when the second or the term changes. The punch
        // below therefore happens once per second.
        if ((term, secondsLeft) == mShownTime) return;
        mShownTime = (term, secondsLeft);
        // For example, 75 seconds become 01:15.
        string time = $"{secondsLeft / 60:00}:{secondsLeft % 60:00}";
        nextRingTimer.Text = $"{ScriptLocalization.Get(term).Trim().ToUpperInvariant()} <color=#FF6200>{time}</color>";
        if (secondsLeft <= kWarningSeconds) nextRingTimer.Node.Punch(new(0.1f, 0.1f), time: 0.3f);
    }

    void ShowStormWaring()
    {
        // Set before the check for open results, so a warning that they suppress isn't tried again
        // on the next frame.
        stormWarningShown = true;
        if (MatchFamilies.AreResultsOpen) return;
        QZ_SoundManager.Instance.PlayAudioClip("Storm_Warning");
        ShowMessage(stormWaringText, ScriptLocalization.Get("STORM IS APPROACHING"));
        if (!IsWatching) Run(ShowTutorialMessage(delay: 2, kStormTip));
    }

    void ShowSquadsRemainingMsg(int iSquadLeft)
    {
        // Later updates may still count three squads, for example when a single player drops out.
        SquadsRemainingShown = true;
        ShowMessage(squdRemainingLabel, $"{iSquadLeft} {ScriptLocalization.Get("SQUADS REMAINING<color=#FFFF00>, GET READY!</color>")}");
    }

    IEnumerator ShowFinalShowDown(float fDelay)
    {
        // Set before the first wait, so that another update during the delay or behind an open
        // banner can't start a second showdown.
        mFinalShown = true;
        yield return Wait.Seconds(fDelay);
        // A large message that is already open, for example about a kill streak, is shown first.
        yield return Wait.Until(() => !BannerPopUp.IsBannerTaken);
        // Covers the 3 seconds on screen and the 0.5 seconds of sliding out.
        BannerPopUp.ReserveFor(this, kStayTime + kFadeTime);
        HideMessages();
        PWConsoleMessageScript.Instance?.HideConsoleMessage();
        QZ_SoundManager.Instance.PlayAudioClip("Final_Round");
        PWGameManager.Instance?.PlayTension();
        finalShowDown.Scale = new(1.5f, 1.5f);
        finalShowDown.Active = true;
        finalShowDown.ScaleTo(1, 1, 0.18f);
        yield return Wait.Seconds(kStayTime);
        finalShowDown.Rect!.SlideTo(x: null, y: 400, kFadeTime).With(Ease.InBack).OnEnd(() => finalShowDown.Active = false);
    }

    IEnumerator ShowTutorialMessage(int delay, string tutorialType)
    {
        yield return Wait.Seconds(delay);
        // Checked after the delay, because the player may have lost the last life in the meantime.
        if (IsOut || Game.ProfileManager is not { } profile) yield break;
        if (EventTips.Message(tutorialType) is not { Title.Length: > 0 } tip) yield break;
        bool isStorm = tutorialType == kStormTip;
        int shownCount = isStorm ? profile.StormFTUEShowCount : profile.PowerUpFTUEShowCount;
        // With a maximum of 2, the hint appears at counts 0 and 1 and no longer at 2.
        if (shownCount >= tip.MaxShowCount) yield break;
        tutorialTile.Text = ScriptLocalization.Get(tip.Title);
        tutorialMessage.Text = ScriptLocalization.Get(tip.Message ?? "");
        StyleTutorialPanel(isStorm);
        tutorialPanel.FadeTo(1, kFadeTime);
        double end = Clock.Now + kTipTime;
        // Ends early if the player is out. The hint still counts as shown then.
        yield return Wait.Until(() => Clock.Now >= end || IsOut);
        if (isStorm) profile.StormFTUEShowCount++;
        else profile.PowerUpFTUEShowCount++;
        tutorialPanel.FadeTo(0, kFadeTime);
    }

    void StyleTutorialPanel(bool isStorm)
    {
        tutorialTile.Color = isStorm ? stormTextColor : powerUpTextColor;
        // Only the power-up hint belongs next to the slots; the storm hint leaves this placement
        // off.
        mPocketsPlace.Enabled = !isStorm;
    }
}
