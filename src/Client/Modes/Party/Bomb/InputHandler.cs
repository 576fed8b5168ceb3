using System.Globalization;
using Client;
using Protocol.Rooms;

namespace PassTheBomb;

/// <summary>The button that passes the player's bomb. It has to fill up first, and shows the points earned by holding the bomb.</summary>
public sealed class InputHandler : Component
{
    const float kInactiveScale = 0.9f, kPulseScale = 0.95f, kHintDelay = 4, kMessageTime = 1.7f;

    /// <summary>Offsets from the player's head at which the countdown can stand, in order of preference. The one that hides least is used.</summary>
    static readonly Vector2[] sCountdownOffsets =
        [new(-85, 0), new(85, 0), new(-85, -45), new(85, -45), new(-85, 45), new(85, 45), new(-85, 75), new(85, 75), new(-85, 95), new(85, 95)];

    static readonly Vector2 sHalfCountdownSize = new(30, 36);

    [Field] Button m_passTheBombBtn = null!, m_transferFailedInfoBtn = null!;
    [Field] Node m_ptbBtnHolder = null!, mKey = null!, mInfo = null!, m_handPointer = null!;
    [Field] Image mBack = null!, m_ptbBombIcon = null!, m_ptbCircleIcon = null!, m_rippleEffect = null!;
    [Field] Label m_autoPassTimerTxt = null!, mFliesIn = null!;

    static readonly Material sGrey = new("Grayscale");
    static readonly Color sMessageColor = Color.Parse("#FFFF00")!.Value;

    float mFill, mLiveTime, mHoldTime, mWaitTime;
    bool mHasRequested, mIsLive;
    PassTheBombComp? mLastState;

    /// <summary>Seconds since the button became active; 0 while it can't be pressed.</summary>
    public float LiveFor => mIsLive ? mLiveTime : 0;

    static BombRules Rules => MatchRules.Of<PartyRules>().Ptb;
    static PassTheBombComp? Mine => GameManager.GetPassTheBombCompData(PartyRoom.Me);

    /// <summary>True if the player can't pass the bomb because the next player still holds one.</summary>
    static bool IsBlockedByNextPlayer => Mine is { isHoldingBomb: true, canPassBomb: false }
        && GameManager.GetPassTheBombCompData(PlayerSpawnPositionHandler.NextOf(PartyRoom.Me)) is { isHoldingBomb: true };

    /// <summary>
    /// True if the previous player in the circle holds a bomb. If the local player holds one too, the previous player has to wait. After some time, the server
    /// then passes the local player's bomb.
    /// </summary>
    static bool IsWaitedFor => PlayerSpawnPositionHandler.PreviousOf(PartyRoom.Me) is { } other
        && GameManager.GetPassTheBombCompData(other) is { isHoldingBomb: true };

    /// <summary>True during the stages in which bombs can be passed.</summary>
    public static bool IsOpen =>
        PartyRoom.StatusOf(Ids.PTB_STATUS) is Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE or Statuses.PB_HOT_STATE or Statuses.PB_HOTTER_STATE;

    protected override void OnCreated()
    {
        m_passTheBombBtn.Tapped += PassTheBombBtnPressed;
        m_transferFailedInfoBtn.Tapped += OnTransferFailedInfoBtnPressed;
        m_ptbBtnHolder.Active = mKey.Active = m_rippleEffect.Node.Active = false;
        m_ptbBtnHolder.Scale = new(kInactiveScale);
        mBack.Material = sGrey;
    }

    protected override void OnFrame()
    {
        bool isShown = IsOpen && !PartyRoom.IsWatching && !PartyRoom.Me.IsEleminated();
        m_ptbBtnHolder.Active = isShown;
        var state = Mine;
        bool isNewState = !ReferenceEquals(mLastState, state);
        // A passed bomb earns points, unless the player has held it for less than a second.
        bool hasEarned = isNewState && state?.btps > mLastState?.btps;
        // Must come before ResetButton, which forgets whether the player has requested the pass.
        if (hasEarned) OnPassed(isByServer: !mHasRequested);
        mLastState = state;
        bool isHeld = isShown && state is { isHoldingBomb: true };
        mHoldTime = isHeld ? mHoldTime + Clock.Delta : 0;
        mWaitTime = isHeld && IsWaitedFor ? mWaitTime + Clock.Delta : 0;
        ShowForcedPassCountdown();
        bool canPass = isHeld && state is { canPassBomb: true };
        // Each new state from the server restarts the button: the server may have refused the pass, or already have given the player the next bomb.
        if (canPass && !isNewState) FillButton();
        else ResetButton(isBlocked: isShown && IsBlockedByNextPlayer);
    }

    /// <summary>Disables the button that passes the bomb, and starts its filling anew.</summary>
    /// <param name="isBlocked">True if the player can't pass the bomb because the next player still holds one.</param>
    void ResetButton(bool isBlocked)
    {
        mFill = 0;
        mLiveTime = 0;
        mHasRequested = false;
        mInfo.Active = false;
        ShowOrHideTransferInfoBtn(isBlocked);
        m_ptbBombIcon.Fill = m_ptbCircleIcon.Fill = 0;
        SetPTBBtnAsInteractable(false);
    }

    /// <summary>Called in each frame in which the player can pass the bomb. Fills the button, then shows a hint and may pass the bomb automatically.</summary>
    void FillButton()
    {
        m_transferFailedInfoBtn.Node.Active = false;
        var settings = PartyRoom.State.GeneralSettings();
        ShowEnableTimer(settings?.ptbButtonCoolTimer ?? 1);
        if (mIsLive) AutoPassBomb(settings?.ptbAutoPassTimer ?? -1);
    }

    /// <summary>Called when the player has earned points for a passed bomb. Informs the player if the server has passed it for them.</summary>
    void OnPassed(bool isByServer)
    {
        mHoldTime = mWaitTime = 0;
        if (!isByServer) return;
        string news = ScriptLocalization.Get("BOMB_FLEW");
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(news, showDelay: 0, kMessageTime, shouldFlashText: false);
    }

    /// <summary>Called in each frame in which the player can pass the bomb. Fills the button a little further, and activates it once it is full.</summary>
    /// <param name="seconds">Seconds until the button is full.</param>
    void ShowEnableTimer(double seconds)
    {
        mFill += Clock.Delta / (float)Math.Max(0.01, seconds);
        m_ptbBombIcon.Fill = m_ptbCircleIcon.Fill = Math.Min(1, mFill);
        SetPTBBtnAsInteractable(mFill >= 1 && !mHasRequested);
    }

    /// <summary>Called in each frame while the button is active. Shows a hint beside it, and presses it once the time is up.</summary>
    /// <param name="seconds">Seconds after which the bomb is passed automatically; never if below 0.</param>
    void AutoPassBomb(double seconds)
    {
        mLiveTime += Clock.Delta;
        int limit = (int)seconds;
        bool isAutomatic = seconds >= 0;
        bool isSlow = mLiveTime >= kHintDelay;
        m_handPointer.Active = isSlow;
        mInfo.Active = true;
        int? autoPassIn = isAutomatic ? limit - (int)mLiveTime : null;
        m_autoPassTimerTxt.Text = HintFor(isSlow, autoPassIn);
        if (isAutomatic && mLiveTime >= limit) PassTheBombBtnPressed();
    }

    /// <summary>Text beside the active button: why the player should pass the bomb now, or what holding it is worth.</summary>
    /// <param name="autoPassIn">Seconds until the bomb is passed automatically; null if it never is.</param>
    string HintFor(bool isSlow, int? autoPassIn)
    {
        if (mWaitTime > 0) return ScriptLocalization.Format("BOMB_WAITED", SecondsToForcedPass, HoldPoints);
        if (isSlow) return $"{ScriptLocalization.Get("TAP TO PASS")}: +{HoldPoints}";
        if (autoPassIn is { } seconds) return ScriptLocalization.Format("AUTO_PASS_TIMER", seconds);
        return HoldPoints > 0 ? ScriptLocalization.Format("BOMB_DARED", HoldPoints) : ScriptLocalization.Format("BOMB_HOLD", PointsPerSecond);
    }

    /// <summary>Points for the time for which the bomb has been held. They count if it is passed and the player survives the round.</summary>
    int HoldPoints => (int)mHoldTime * PointsPerSecond;

    static int PointsPerSecond => Rules.PointsPerSecond * PartyRoom.Multiplier;

    /// <summary>Whole seconds until the server passes the player's bomb, because the previous player is waiting to pass theirs.</summary>
    int SecondsToForcedPass
    {
        get
        {
            double holdTimeLeft = Rules.Patience - mHoldTime;
            double warningTimeLeft = Rules.Warning - mWaitTime;
            double left = Math.Max(holdTimeLeft, warningTimeLeft);
            return Math.Max(1, (int)Math.Ceiling(left));
        }
    }

    void ShowForcedPassCountdown()
    {
        mFliesIn.Node.Active = mWaitTime > 0 && PartyRoom.MyFigure is not null;
        if (!mFliesIn.Node.Active) return;
        mFliesIn.Text = SecondsToForcedPass.ToString(CultureInfo.InvariantCulture);
        var head = Camera.Main!.ToScreen(PartyRoom.MyFigure!.Head);
        mFliesIn.Node.WorldPosition = sCountdownOffsets.Select(aside => head + aside)
            .MinBy(middle => MyMark.CoverageOfOthers(Box.Between(middle - sHalfCountdownSize, middle + sHalfCountdownSize)));
    }

    /// <summary>Shows or hides the button that explains, when tapped, why the bomb can't be passed yet.</summary>
    void ShowOrHideTransferInfoBtn(bool show)
    {
        bool isNoLongerBlocked = m_transferFailedInfoBtn.Node.Active && !show;
        // Removes the explanation, which may still be visible.
        if (isNoLongerBlocked) DPGGameManager.Instance?.SetInfoText(message: "", sMessageColor, kMessageTime);
        m_transferFailedInfoBtn.Node.Active = show;
    }

    /// <summary>Called when the player taps the blocked button. Explains why the bomb can't be passed yet.</summary>
    static void OnTransferFailedInfoBtnPressed() =>
        DPGGameManager.Instance?.SetInfoText(ScriptLocalization.Get("Wait until next player passes the bomb"), sMessageColor, kMessageTime);

    void SetPTBBtnAsInteractable(bool isLive)
    {
        m_passTheBombBtn.Interactable = isLive;
        if (isLive == mIsLive) return;
        mIsLive = mKey.Active = isLive;
        mBack.Material = isLive ? null : sGrey;
        m_handPointer.Active = false;
        ShowOrHideRippleAnim(isLive);
    }

    void ShowOrHideRippleAnim(bool show)
    {
        Tween.StopAll(m_ptbBtnHolder);
        Tween.StopAll(m_rippleEffect.Node);
        m_rippleEffect.Node.Active = show;
        m_ptbBtnHolder.Scale = new(show ? 1 : kInactiveScale);
        if (!show) return;
        m_ptbBtnHolder.ScaleTo(kPulseScale, kPulseScale, 0.5f).Loop(times: -1, LoopKind.Back);
        m_rippleEffect.Node.Scale = new(0.8f);
        m_rippleEffect.Alpha = 1;
        m_rippleEffect.FadeTo(0, time: 1).With(Ease.OutSine).Loop(times: -1);
        m_rippleEffect.Node.ScaleTo(1.12f, 1.12f, 1).With(Ease.OutSine).Loop(times: -1);
    }

    public void PassTheBombBtnPressed()
    {
        if (!mIsLive || Mine is null) return;
        mHasRequested = true;
        SetPTBBtnAsInteractable(false);
        PartyRoom.Me.RequestPass();
    }
}
