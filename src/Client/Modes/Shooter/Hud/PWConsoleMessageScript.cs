using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Shows messages to the player during a match. Also opens the screens that follow a knock-out.</summary>
public sealed class PWConsoleMessageScript : ActorComUpdatedListener
{
    const float kFadeTime = 0.3f, kEffectInterval = 0.5f, kRefusalTime = 1;

    [Field] FadeGroup canvasGroup = null!;
    [Field] Graphic? imgObjectiveBg;
    [Field] Label txtObjective = null!;
    [Field] Node? mPowerUpHolder;
    [Field] Image? imgPower;
    [Field] FadeGroup? reviveCanvasGroup;
    [Field] Label? reviveMessageText;

    Routine? mBanner, mRevive;
    (string Text, double Until) mRefusal;

    /// <summary>True for a moment after <see cref="ShowKillEffect"/>. No streak is announced then.</summary>
    bool isWaiting;

    public static PWConsoleMessageScript? Instance { get; private set; }

    public bool IsShowingMessage => canvasGroup.Alpha > 0;

    /// <summary>The area of the visible message; null if there is none.</summary>
    public Box? Banner => IsShowingMessage ? canvasGroup.Rect.Box : null;

    /// <summary>True while a large message and the one about remaining squads take up the space for this component's messages.</summary>
    static bool HasNoRoom => BannerPopUp.IsBannerTaken && PumbleWarHUDManager.Instance is { IsShowingMessage: true };

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    /// <summary>Shows a message in place of the last one.</summary>
    /// <param name="showDelay">Seconds until the message appears.</param>
    /// <param name="hideDelay">Seconds for which it is shown.</param>
    /// <param name="powerUpType">The power-up whose icon is shown with the message, if any.</param>
    public void InitConsoleMessage(string text, float showDelay, float hideDelay,
        string? powerUpType = null, MessagingLevel messagingLevel = MessagingLevel.NONE)
    {
        if (text.Length == 0 || !IsForMe(messagingLevel)) return;
        Close(ScreenId.SpecialMsgPopUpScreenID);
        Stop(mBanner);
        mPowerUpHolder?.Active = powerUpType is not null;
        imgPower?.Sprite = MyPumbleWarsManager.GetPoweriCon(powerUpType);
        mBanner = Run(ShowFor(() => ShowConsoleMessage(text), HideConsoleMessage, showDelay, hideDelay));
    }

    /// <summary>Tells the player why something can't be done.</summary>
    /// <param name="isAsked">False if the player only stands somewhere, such as on a power-up. The message then isn't repeated while they stay there.</param>
    public static void Refuse(string text, bool isAsked = true)
    {
        if (Instance is not { } console) return;
        double end = Clock.Now + kRefusalTime + 2 * kFadeTime;
        // If the player tries again at once, the message goes on. Otherwise it would start again before it could be read.
        bool isRepeated = console.mRefusal.Text == text && Clock.Now < console.mRefusal.Until;
        if (isRepeated)
        {
            // While the player stays on a power-up, each call extends the time in which the message isn't repeated.
            if (!isAsked) console.mRefusal.Until = end;
            return;
        }
        console.mRefusal = (text, end);
        console.InitConsoleMessage(text, showDelay: 0, kRefusalTime, messagingLevel: MessagingLevel.LIVE_PLAYER);
    }

    public void InitReviveMessage(string text, float showDelay, float hideDelay, MessagingLevel messagingLevel)
    {
        if (!IsForMe(messagingLevel)) return;
        Close(ScreenId.SpecialMsgPopUpScreenID);
        Stop(mRevive);
        mRevive = Run(ShowFor(() => ShowReviveMessage(text), HideReviveMessage, showDelay, hideDelay));
    }

    /// <summary>Hides the revive message with this text, unless another one has replaced it.</summary>
    public void EndReviveMessage(string text)
    {
        if (reviveMessageText?.Text != text) return;
        Stop(mRevive);
        HideReviveMessage();
    }

    public void ShowConsoleMessage(string text)
    {
        imgObjectiveBg?.Enabled = true;
        FadeIn(canvasGroup, txtObjective, text);
    }

    /// <summary>Hides the message, or cancels it if it is still waiting.</summary>
    public void HideConsoleMessage()
    {
        Stop(mBanner);
        mBanner = null;
        canvasGroup.FadeTo(0, kFadeTime);
    }

    public void ShowReviveMessage(string text)
    {
        if (reviveCanvasGroup is not null && reviveMessageText is not null) FadeIn(reviveCanvasGroup, reviveMessageText, text);
    }

    public void HideReviveMessage() => reviveCanvasGroup?.FadeTo(0, kFadeTime);

    public void ShowGameEndCountDown(int count, float hideDelay) => SpectatorConsoleMessage(header: "", subHeader: "", hideDelay, isShowMsg: false, count);

    /// <param name="hideDelay">Seconds for which the message or each number of the countdown is shown.</param>
    /// <param name="isShowMsg">True to show a message, false for the countdown to the end of the round.</param>
    public void SpectatorConsoleMessage(string header, string subHeader, float hideDelay, bool isShowMsg, int count)
    {
        if (isShowMsg) SpectatorPopUpScreen.Open(header, subHeader, hideDelay);
        else SpectatorPopUpScreen.Open(count, hideDelay);
    }

    /// <summary>Allows the next streak to be announced.</summary>
    public void ResetTime()
    {
        Unschedule(ResetTime);
        isWaiting = false;
    }

    protected override void OnCreated()
    {
        Instance = this;
        canvasGroup.Alpha = 0;
        reviveCanvasGroup?.Alpha = 0;
        mPowerUpHolder?.Active = false;
    }

    protected override void OnFrame()
    {
        if (mBanner is not null && HasNoRoom) HideConsoleMessage();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        // Most updates are about other data, and end here.
        if (e.CompUpdated.Data is not (PumbleWarPlayerKillEffect or PlayerStats)) return;
        if (Room.MyPlayer() is not { } me || me.IsSpectator()) return;
        switch (e.CompUpdated.Data)
        {
            case PumbleWarPlayerKillEffect effect when e.Actor.IsMe():
                ShowKillEffect(effect, me);
                break;
            case PlayerStats stats:
                // The stats of a player who is already knocked out can still change, for an assist.
                bool wasKilled = e.OldCompData is PlayerStats { isKilled: true };
                if (!wasKilled && !isWaiting) ShowStreak(stats, e.Actor, me);
                break;
        }
    }

    static bool IsForMe(MessagingLevel level)
    {
        if (level == MessagingLevel.NONE) return true;
        if (Room.MyPlayer() is not { } me) return false;
        return level switch
        {
            MessagingLevel.LIVE_PLAYER => !me.IsSpectator() && me.GetCTFPlayer() is not { isKilled: true },
            MessagingLevel.SPECTATOR_ONLY => me.IsSpectator(),
            MessagingLevel.LIFE_ZERO_PLAYER_ONLY => !me.IsSpectator() && Game.IsLive && me.GetNumberOfLives() == 0,
            _ => true,
        };
    }

    static IEnumerator ShowFor(Action show, Action hide, float showDelay, float hideDelay)
    {
        if (showDelay > 0) yield return Wait.Seconds(showDelay);
        show();
        yield return Wait.Seconds(hideDelay + kFadeTime);
        hide();
    }

    static void FadeIn(FadeGroup group, Label label, string text)
    {
        Tween.StopAll(group.Node);
        group.Alpha = 0;
        label.Text = text;
        group.Node.Scale = new(0.6f, 1);
        group.Node.ScaleTo(1, 1, 0.2f).With(Ease.OutBack);
        group.FadeTo(1, kFadeTime);
    }

    void ShowKillEffect(PumbleWarPlayerKillEffect effect, Actor me)
    {
        isWaiting = true;
        Unschedule(ResetTime);
        Schedule(ResetTime, kEffectInterval);
        var status = effect.killEffectStatus;
        var (text, color) = TextOf(status);
        if (text.Length == 0) return;
        Close(ScreenId.KillStreakPopUpScreenID, ScreenId.DominationPopUpScreenId);
        string message = text.ToUpperInvariant();
        bool isMyKill = status is PumbleWarPlayerKillEffectStatus.DOMINATIONKILL or PumbleWarPlayerKillEffectStatus.REVENGEKILL;
        if (isMyKill)
        {
            string? squad = me.PlayerIds()?.SquadId;
            Run(After(0.5f, () => DominationPopUpScreen.Open(message, squad)));
            return;
        }
        Close(ScreenId.KillCamePopUpScreenId);
        bool isAlreadyWatching = PumbleWarSpectatorUI.Instance is { IsShowing: true };
        if (status == PumbleWarPlayerKillEffectStatus.NORMALKILL && isAlreadyWatching) return;
        string killer = status == PumbleWarPlayerKillEffectStatus.STORMKILL ? "" : effect.opponentPlayerId;
        MyPumbleWarsManager.Instance?.EnableJoysitcks(false);
        Run(After(0.25f, () => KillCamePopUpScreen.Open(message, color, killer, effect.WeaponSlot)));
    }

    /// <summary>The text for a knock-out, and the colour in which the victim sees it. The text is empty if nothing is shown.</summary>
    static (string Text, string Color) TextOf(PumbleWarPlayerKillEffectStatus status) => status switch
    {
        PumbleWarPlayerKillEffectStatus.DOMINATIONKILL => (QZ_UI_Screen_Strings.DOMINATION_KILL, ""),
        PumbleWarPlayerKillEffectStatus.REVENGEKILL => (QZ_UI_Screen_Strings.REVENGE_KILL, ""),
        PumbleWarPlayerKillEffectStatus.DOMINATIONBY => (QZ_UI_Screen_Strings.DOMINATED_BY, "ff8519"),
        PumbleWarPlayerKillEffectStatus.REVENGEBY => (QZ_UI_Screen_Strings.REVENGE_BY, "00e08e"),
        PumbleWarPlayerKillEffectStatus.NORMALKILL => (QZ_UI_Screen_Strings.KILLED_BY, "ffd800"),
        PumbleWarPlayerKillEffectStatus.STORMKILL => (QZ_UI_Screen_Strings.STORM_KILL, "ffd800"),
        _ => ("", ""),
    };

    void ShowStreak(PlayerStats stats, Actor victim, Actor me)
    {
        if (!stats.isKilled || stats.killerId != me.Id.Text || victim.Id == me.Id) return;
        IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_KILL, delay: 0);
        int streak = me.GetPlayerStats()?.killStreak ?? 0;
        bool wipedOut = Game.IsSquadBRGameMode() && !Room.IsSquadAlive(victim.PlayerIds()?.SquadId);
        if (streak < 2 && !wipedOut) return;
        Close(ScreenId.KillStreakPopUpScreenID);
        Run(After(0.5f, () => KillStreakPopUpScreen.Open(streak, wipedOut)));
    }

    static void Close(params ReadOnlySpan<PopUp.Id> screens)
    {
        foreach (var screen in screens)
            if (UIManager.Instance.GetScreen(screen) is not null) UIManager.Instance.CloseScreen(screen, playAnimation: false);
    }

    static IEnumerator After(float delay, Action show)
    {
        yield return Wait.Seconds(delay);
        show();
    }
}
