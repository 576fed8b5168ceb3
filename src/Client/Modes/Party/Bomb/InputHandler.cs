using System.Globalization;
using Client;
using Protocol.Rooms;

namespace PassTheBomb;

/// <summary>The button that throws my bomb: it fills, goes live, and says what I have earned by holding on.</summary>
public sealed class InputHandler : Component
{
    const float kWaiting = 0.9f, kPulse = 0.95f, kHandAfter = 4, kToldFor = 1.7f;

    /// <summary>Where I look: beside my head, or else a little lower or higher, where it hides no neighbour and no name.</summary>
    static readonly Vector2[] sBesideHead =
        [new(-85, 0), new(85, 0), new(-85, -45), new(85, -45), new(-85, 45), new(85, 45), new(-85, 75), new(85, 75), new(-85, 95), new(85, 95)];

    /// <summary>From the middle of that number to its corner.</summary>
    static readonly Vector2 sHalfNumber = new(30, 36);

    [Field] Button m_passTheBombBtn = null!, m_transferFailedInfoBtn = null!;
    [Field] Node m_ptbBtnHolder = null!, mKey = null!, mInfo = null!, m_handPointer = null!;
    [Field] Image mBack = null!, m_ptbBombIcon = null!, m_ptbCircleIcon = null!, m_rippleEffect = null!;
    [Field] Label m_autoPassTimerTxt = null!, mFliesIn = null!;

    static readonly Material sGrey = new("Grayscale");
    static readonly Color sTold = Color.Parse("#FFFF00")!.Value;

    float mFilled, mLive, mHeld, mWaitedFor;
    bool mHasAsked, mIsLive;
    PassTheBombComp? mTold;

    /// <summary>It can be pressed for so long already; 0 while it can't.</summary>
    public float LiveFor => mIsLive ? mLive : 0;

    static BombRules Rules => MatchRules.Of<PartyRules>().Ptb;
    static PassTheBombComp? Mine => GameManager.GetPassTheBombCompData(PartyRoom.Me);

    /// <summary>He to whom I would throw has his hands full.</summary>
    static bool IsBlockedByNextPlayer => Mine is { isHoldingBomb: true, canPassBomb: false }
        && GameManager.GetPassTheBombCompData(PlayerSpawnPositionHandler.NextOf(PartyRoom.Me)) is { isHoldingBomb: true };

    /// <summary>Who would throw to me has a bomb, too: he does not wait for ever.</summary>
    static bool IsWaitedFor => PlayerSpawnPositionHandler.Before(PartyRoom.Me) is { } other
        && GameManager.GetPassTheBombCompData(other) is { isHoldingBomb: true };

    public static bool IsOpen =>
        PartyRoom.StatusOf(Ids.PTB_STATUS) is Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE or Statuses.PB_HOT_STATE or Statuses.PB_HOTTER_STATE;

    protected override void OnCreated()
    {
        m_passTheBombBtn.Tapped += PassTheBombBtnPressed;
        m_transferFailedInfoBtn.Tapped += OnTransferFailedInfoBtnPressed;
        m_ptbBtnHolder.Active = mKey.Active = m_rippleEffect.Node.Active = false;
        m_ptbBtnHolder.Scale = new(kWaiting);
        mBack.Material = sGrey;
    }

    protected override void OnFrame()
    {
        bool isShown = IsOpen && !PartyRoom.IsWatching && !PartyRoom.Me.IsEleminated();
        m_ptbBtnHolder.Active = isShown;
        // The room may refuse, or give me the next bomb at once: each word of it begins anew.
        bool isNews = !ReferenceEquals(mTold, Mine);
        // the room has counted what I earned by holding mine
        if (isNews && Mine?.btps > mTold?.btps)
        {
            mHeld = mWaitedFor = 0;
            if (!mHasAsked) SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("BOMB_FLEW"), 0, kToldFor, false);
        }
        mTold = Mine;
        bool isHeld = isShown && Mine is { isHoldingBomb: true };
        mHeld = isHeld ? mHeld + Clock.Delta : 0;
        mWaitedFor = isHeld && IsWaitedFor ? mWaitedFor + Clock.Delta : 0;
        ShowFliesIn();
        if (!isShown || isNews || Mine is not { canPassBomb: true, isHoldingBomb: true })
        {
            (mFilled, mLive, mHasAsked) = (0, 0, false);
            ShowOrHideTransferInfoBtn(isShown && IsBlockedByNextPlayer);
            SetPTBBtnAsInteractable(false);
            return;
        }
        m_transferFailedInfoBtn.Node.Active = false;
        var settings = PartyRoom.State.GeneralSettings();
        ShowEnableTimer(settings?.ptbButtonCoolTimer ?? 1);
        if (mIsLive) AutoPassBomb(settings?.ptbAutoPassTimer ?? -1);
    }

    /// <summary>The button fills before it can be pressed.</summary>
    void ShowEnableTimer(double seconds)
    {
        mFilled += Clock.Delta / (float)Math.Max(0.01, seconds);
        m_ptbBombIcon.Fill = m_ptbCircleIcon.Fill = Math.Min(1, mFilled);
        SetPTBBtnAsInteractable(mFilled >= 1 && !mHasAsked);
    }

    /// <param name="seconds">Below 0 it never goes by itself.</param>
    void AutoPassBomb(double seconds)
    {
        mLive += Clock.Delta;
        int patience = (int)seconds;
        bool passesAlone = seconds >= 0;
        bool isSlow = mLive >= kHandAfter;
        m_handPointer.Active = isSlow;
        mInfo.Active = true;
        m_autoPassTimerTxt.Text = mWaitedFor > 0 ? ScriptLocalization.Format("BOMB_WAITED", FliesIn, Dared)
            : isSlow ? $"{ScriptLocalization.Get("TAP TO PASS")}: +{Dared}"
            : passesAlone ? ScriptLocalization.Format("AUTO_PASS_TIMER", patience - (int)mLive)
            : Dared > 0 ? ScriptLocalization.Format("BOMB_DARED", Dared) : ScriptLocalization.Format("BOMB_HOLD", PointsPerSecond);
        if (passesAlone && mLive >= patience) PassTheBombBtnPressed();
    }

    /// <summary>What I get for holding it when I throw it now, and am still in when they go off.</summary>
    int Dared => (int)mHeld * PointsPerSecond;

    static int PointsPerSecond => Rules.PointsPerSecond * PartyRoom.Multiplier;

    /// <summary>Whole seconds until mine flies off by itself, when somebody waits to throw his to me.</summary>
    int FliesIn => Math.Max(1, (int)Math.Ceiling(Math.Max(Rules.Patience - mHeld, Rules.Warning - mWaitedFor)));

    void ShowFliesIn()
    {
        mFliesIn.Node.Active = mWaitedFor > 0 && PartyRoom.MyFigure is not null;
        if (!mFliesIn.Node.Active) return;
        mFliesIn.Text = FliesIn.ToString(CultureInfo.InvariantCulture);
        var head = Camera.Main!.ToScreen(PartyRoom.MyFigure!.Head);
        mFliesIn.Node.WorldPosition = sBesideHead.Select(aside => head + aside)
            .MinBy(middle => MyMark.HidesOthers(Box.Between(middle - sHalfNumber, middle + sHalfNumber)));
    }

    void ShowOrHideTransferInfoBtn(bool isBlocked)
    {
        mInfo.Active = false;
        if (m_transferFailedInfoBtn.Node.Active && !isBlocked) DPGGameManager.Instance?.SetInfoText("", sTold, kToldFor);
        m_transferFailedInfoBtn.Node.Active = isBlocked;
        m_ptbBombIcon.Fill = m_ptbCircleIcon.Fill = 0;
    }

    /// <summary>He presses all the same: then he shall know why nothing happens.</summary>
    static void OnTransferFailedInfoBtnPressed() =>
        DPGGameManager.Instance?.SetInfoText(ScriptLocalization.Get("Wait until next player passes the bomb"), sTold, kToldFor);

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
        m_ptbBtnHolder.Scale = new(show ? 1 : kWaiting);
        if (!show) return;
        m_ptbBtnHolder.ScaleTo(kPulse, kPulse, 0.5f).Loop(-1, LoopKind.Back);
        m_rippleEffect.Node.Scale = new(0.8f);
        m_rippleEffect.Alpha = 1;
        m_rippleEffect.FadeTo(0, 1).With(Ease.OutSine).Loop(-1);
        m_rippleEffect.Node.ScaleTo(1.12f, 1.12f, 1).With(Ease.OutSine).Loop(-1);
    }

    public void PassTheBombBtnPressed()
    {
        if (!mIsLive || Mine is null) return;
        mHasAsked = true;
        SetPTBBtnAsInteractable(false);
        PartyRoom.Me.RequestPass();
    }
}
