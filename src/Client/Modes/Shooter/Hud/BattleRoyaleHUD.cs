using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>The top of the screen in a royale: who is left, and what the storm is about to do.</summary>
public sealed class BattleRoyaleHUD : Component
{
    const float kFades = 0.5f, kStays = 3, kTipStays = 5;
    const int kWarnsAt = 3;
    const string kPowerUpTip = "POWERUP_STACK", kStormTip = "STORM_WARNING";

    [Field] Label playersRemaining = null!;
    [Field] Label killCount = null!;
    [Field] Image mCountIcon = null!;
    [Field] Node mStorm = null!;
    [Field] Label nextRingTimer = null!;
    [Field] FadeGroup mWarning = null!;
    [Field] Label stormWaringText = null!;
    [Field] FadeGroup tutorialPanel = null!;
    [Field] Label tutorialTile = null!;
    [Field] Label tutorialMessage = null!;

    bool stormWarningShown, SquadsRemainingShown, isFinalShown;
    int mShownSecond = -1;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static bool Watches => Room.MyPlayer().IsSpectator();

    public void UpdateKillCount(int kills) => killCount.Text = $"{kills}";

    public void UpdatePlayersRemaining(int remainingPlayers)
    {
        bool squads = Game.IsSquadBRGameMode();
        int left = squads ? GetSquadLeft() : remainingPlayers;
        string text = $"{left} {ScriptLocalization.Get(squads ? "SQUADS ALIVE" : "PLAYERS REMAINING")}";
        if (playersRemaining.Text != text)
        {
            playersRemaining.Text = text;
            playersRemaining.Node.Punch(new(0.12f, 0.12f), 0.3f);
        }
        if (squads) killCount.Text = $"{remainingPlayers}";
        if (left == 2) ShowFinalShowDown();
        else if (squads && left == 3) ShowSquadsRemainingMsg(left);
    }

    public int GetSquadLeft() =>
        Room.Game().FindOne<PumbleWarComp>(Types.PUMBLE_WAR)?.SquadIds.Count(id => Room.IsSquadAlive(id)) ?? 0;

    protected override void OnFirstFrame()
    {
        Node.Active = Game.IsBRGameMode();
        if (!Node.Active) return;
        (mWarning.Alpha, tutorialPanel.Alpha) = (0, 0);
        mCountIcon.Sprite = Content.Get<Sprite>(Game.IsSquadBRGameMode() ? "spectate" : "kill");
        if (!Watches) Run(ShowTutorialMessage(8, kPowerUpTip));
    }

    protected override void OnFrame()
    {
        if (StormHandler.Instance is not { } storm) return;
        if (Runs(storm.WaveTimer))
        {
            stormWarningShown = false;
            ShowTime("Storm Closing in ", storm.WaveTimer!);
        }
        else if (Runs(storm.CoolDownTimer))
        {
            ShowTime("NEXT STORM IN ", storm.CoolDownTimer!);
            if (storm.CoolDownTimer!.TimeLeft / 1000 <= kWarnsAt && !stormWarningShown) ShowStormWaring();
        }
        else
        {
            mStorm.Active = false;
        }
    }

    static bool Runs(Acs.Timer? timer) => timer is { TimeFull: > 0, TimeLeft: >= 1 } && timer.TimeLeft < timer.TimeFull;

    void ShowTime(string term, Acs.Timer timer)
    {
        mStorm.Active = true;
        int left = timer.TimeLeft / 1000;
        if (left == mShownSecond) return;
        mShownSecond = left;
        nextRingTimer.Text = $"{ScriptLocalization.Get(term).Trim().ToUpperInvariant()} <color=#FF6200>{left / 60:00}:{left % 60:00}</color>";
        if (left <= kWarnsAt) nextRingTimer.Node.Punch(new(0.1f, 0.1f), 0.3f);
    }

    void ShowStormWaring()
    {
        stormWarningShown = true;
        QZ_SoundManager.Instance.PlayAudioClip("Storm_Warning");
        Say(ScriptLocalization.Get("STORM IS APPROACHING"));
        if (!Watches) Run(ShowTutorialMessage(2, kStormTip));
    }

    void ShowSquadsRemainingMsg(int squads)
    {
        if (SquadsRemainingShown) return;
        SquadsRemainingShown = true;
        Say($"{squads} {ScriptLocalization.Get("SQUADS REMAINING<color=#FFFF00>, GET READY!</color>")}");
    }

    /// <summary>Once: the counts are told again and again while two are left.</summary>
    void ShowFinalShowDown()
    {
        if (isFinalShown) return;
        isFinalShown = true;
        Say(ScriptLocalization.Get("FINAL SHOWDOWN"));
    }

    void Say(string text)
    {
        if (Node.IsActive) Run(Warn(text));
    }

    IEnumerator Warn(string text)
    {
        stormWaringText.Text = text;
        mWarning.Node.Scale = new(0.7f, 1);
        mWarning.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        mWarning.FadeTo(1, 0.2f);
        yield return Wait.Seconds(kStays);
        if (stormWaringText.Text == text) mWarning.FadeTo(0, kFades);
    }

    IEnumerator ShowTutorialMessage(int delay, string tutorialType)
    {
        yield return Wait.Seconds(delay);
        if (EventTips.Message(tutorialType) is not { Title.Length: > 0 } tip || Game.ProfileManager is not { } profile) yield break;
        bool isStorm = tutorialType == kStormTip;
        if ((isStorm ? profile.StormFTUEShowCount : profile.PowerUpFTUEShowCount) >= tip.MaxShowCount) yield break;
        tutorialTile.Text = ScriptLocalization.Get(tip.Title);
        tutorialMessage.Text = ScriptLocalization.Get(tip.Message ?? "");
        tutorialPanel.FadeTo(1, kFades);
        yield return Wait.Seconds(kTipStays);
        if (isStorm) profile.StormFTUEShowCount++;
        else profile.PowerUpFTUEShowCount++;
        tutorialPanel.FadeTo(0, kFades);
    }
}
