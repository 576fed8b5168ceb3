using Client;

namespace Quorrels.UI;

/// <summary>One place of the row: free, waiting, counting down, or hopping because it may be opened.</summary>
public sealed class CrateRowItem : BaseCellView
{
    const float kHop = 14, kHopTime = 0.36f, kRest = 1.1f, kTilt = 7, kStands = 32, kStandsReady = 42;

    [Field] CustomButtonView m_rowBtn = null!;
    [Field] CrateTutorialObject mMark = null!;
    [Field] Node emptyState = null!;
    [Field] Node defaultBg = null!;
    [Field] Node unlockInfoBg = null!;
    [Field] Node claimBg = null!;
    [Field] CreateUIScript crateIconNormal = null!;
    [Field] Label unlockInfoText = null!;
    [Field] Slider crateUnlockTimer = null!;
    [Field] Node lockIcon = null!;

    Action<CrateRowItem>? _onRowClick;
    Action? _onTimerEnd;
    GameTimer? CrateResetTimer;
    Tween? mHopping;
    long mShownTime;
    bool _hideInfo;

    public IBattleCaseSlot? Crate { get; private set; }

    public void Initialize(CrateRowData rowData, Action? onTimerEnd, Action<CrateRowItem>? onRowClick, bool hideInfo)
    {
        _onTimerEnd = onTimerEnd;
        _onRowClick = onRowClick;
        _hideInfo = hideInfo;
        m_rowBtn.Init("", OnRowTap);
        SetCrateUI(rowData.Crate is { Data: not null } crate ? crate : null);
    }

    /// <param name="height">0 keeps it.</param>
    public void SetSize(float width, float height) => Rect.SizeDelta = new(width, height > 0 ? height : Rect.SizeDelta.Y);

    protected override void OnFrame()
    {
        if (_hideInfo || Crate is not { IsUnlockInProgress: true } crate || crate.TimeRemaining == mShownTime) return;
        mShownTime = crate.TimeRemaining;
        unlockInfoText.Text = Util.GetTimeDurationString(TimeSpan.FromSeconds(mShownTime), 2);
        crateUnlockTimer.SetSilently(crate.Duration > 0 ? 1 - (float)mShownTime / crate.Duration : 1);
    }

    protected override void OnDestroyed() => Watch(null);

    void SetCrateUI(IBattleCaseSlot? crate)
    {
        Crate = crate;
        var told = _hideInfo ? null : crate;
        bool unlocks = told is { IsUnlockInProgress: true }, isReady = !unlocks && told is { CanClaim: true, CanUnlock: false };
        emptyState.Active = crate is null;
        claimBg.Active = isReady;
        unlockInfoBg.Active = unlocks;
        defaultBg.Active = crate != null && !unlocks && !isReady;
        crateIconNormal.Node.Active = crate != null;
        crateUnlockTimer.Node.Active = unlocks;
        unlockInfoText.Node.Active = told != null;
        // while another crate has the clock this one cannot be started
        lockIcon.Active = told != null && defaultBg.Active && GameManager.GetInstance().CrateManager?.GetCrateSlotsInProgress().Any() == true;
        unlockInfoText.Alpha = lockIcon.Active ? 0.6f : 1;
        Watch(unlocks ? crate!.BattleCaseUnlockTimer : null);
        Hop(isReady);
        mMark.tutorialStep = isReady ? CrateTutorialSteps.CrateGemUnlockHint : CrateTutorialSteps.CrateTap;
        mMark.Enabled = isReady || told is { CanUnlock: true };
        if (crate is null) return;
        crateIconNormal.SetCrateUI(crate.Data!.Image);
        mShownTime = -1;
        unlockInfoText.Text = isReady ? ScriptLocalization.Get("OPEN!") : Util.GetShortTimeDurationString(TimeSpan.FromSeconds(crate.Duration));
    }

    void OnRowTap()
    {
        if (Crate != null && !_hideInfo) _onRowClick?.Invoke(this);
    }

    void Watch(GameTimer? timer)
    {
        if (timer == CrateResetTimer) return;
        CrateResetTimer?.UnSubscribeFromTimerEndEvent(OnCrateTimerEnded);
        CrateResetTimer = timer;
        timer?.SubscribeToTimerEndEvent(OnCrateTimerEnded);
    }

    void OnCrateTimerEnded(GameTimer timer) => _onTimerEnd?.Invoke();

    /// <summary>A ready crate cannot keep still.</summary>
    void Hop(bool hops)
    {
        if (hops && mHopping is { IsPlaying: true }) return;
        mHopping?.Stop();
        mHopping = null;
        var crate = crateIconNormal.Node;
        crate.Angle = hops ? kTilt : 0;
        crate.Scale = new(hops ? 1.2f : 1);
        crate.Position = new(0, hops ? kStandsReady : kStands);
        if (!hops) return;
        mHopping = Tween.Row(
            crate.JumpTo(crate.Position, kHop, 1, kHopTime),
            crate.TurnTo(-kTilt, 0.12f),
            crate.JumpTo(crate.Position, kHop, 1, kHopTime),
            crate.TurnTo(kTilt, 0.12f),
            Tween.Wait(kRest)).Loop(-1);
    }
}
