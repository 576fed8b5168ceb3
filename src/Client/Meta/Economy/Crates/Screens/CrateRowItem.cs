using Client;

namespace Quorrels.UI;

/// <summary>Cell for one crate slot: free, locked, counting down, or hopping because the crate can be opened.</summary>
public sealed class CrateRowItem : BaseCellView
{
    const float kHopHeight = 14, kHopTime = 0.36f, kHopPause = 1.1f, kTiltAngle = 7, kCrateY = 32, kReadyCrateY = 42;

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

    /// <summary>Despite its name, the timer for the wait until this crate can be opened.</summary>
    GameTimer? CrateResetTimer;
    Tween? mHopAnimation;

    /// <summary>The displayed seconds until the crate can be opened; -1 to update the text in the next frame.</summary>
    long mShownTime;
    bool _hideInfo;

    public IBattleCaseSlot? Crate { get; private set; }

    public void Initialize(CrateRowData rowData, Action? onTimerEnd, Action<CrateRowItem>? onRowClick, bool hideInfo)
    {
        _onTimerEnd = onTimerEnd;
        _onRowClick = onRowClick;
        _hideInfo = hideInfo;
        m_rowBtn.Init(text: "", OnRowTap);
        SetCrateUI(rowData.Crate is { Data: not null } crate ? crate : null);
    }

    /// <param name="height">0 to keep the current height.</param>
    public void SetSize(float width, float height) => Rect.SizeDelta = new(width, height > 0 ? height : Rect.SizeDelta.Y);

    protected override void OnFrame()
    {
        if (_hideInfo || Crate is not { IsUnlockInProgress: true } crate || crate.TimeRemaining == mShownTime) return;
        mShownTime = crate.TimeRemaining;
        unlockInfoText.Text = Util.GetTimeDurationString(TimeSpan.FromSeconds(mShownTime), requiredSectionCount: 2);
        float progress = crate.Duration > 0 ? 1 - (float)mShownTime / crate.Duration : 1;
        crateUnlockTimer.SetSilently(progress);
    }

    protected override void OnDestroyed() => FollowTimer(null);

    void SetCrateUI(IBattleCaseSlot? crate)
    {
        Crate = crate;
        var crateWithInfo = _hideInfo ? null : crate;
        bool isUnlocking = crateWithInfo is { IsUnlockInProgress: true };
        bool isReady = !isUnlocking && crateWithInfo is { CanClaim: true, CanUnlock: false };
        bool isLocked = crateWithInfo != null && !isUnlocking && !isReady;
        emptyState.Active = crate is null;
        claimBg.Active = isReady;
        unlockInfoBg.Active = isUnlocking;
        // If its info is hidden, a crate has this background in every state.
        defaultBg.Active = crate != null && !isUnlocking && !isReady;
        crateIconNormal.Node.Active = crate != null;
        crateUnlockTimer.Node.Active = isUnlocking;
        unlockInfoText.Node.Active = crateWithInfo != null;
        // Only one crate can be unlocked at a time, so the others show a lock.
        lockIcon.Active = isLocked && GameManager.GetInstance().CrateManager?.GetCrateSlotsInProgress().Any() == true;
        unlockInfoText.Alpha = lockIcon.Active ? 0.6f : 1;
        FollowTimer(isUnlocking ? crate!.BattleCaseUnlockTimer : null);
        SetHopping(isReady);
        // The step named after gems also leads to a crate that is ready to be opened.
        mMark.tutorialStep = isReady ? CrateTutorialSteps.CrateGemUnlockHint : CrateTutorialSteps.CrateTap;
        mMark.Enabled = isReady || crateWithInfo is { CanUnlock: true };
        if (crate is null) return;
        crateIconNormal.SetCrateUI(crate.Data!.Image);
        mShownTime = -1;
        unlockInfoText.Text = isReady ? ScriptLocalization.Get("OPEN!") : Util.GetShortTimeDurationString(TimeSpan.FromSeconds(crate.Duration));
    }

    void OnRowTap()
    {
        if (Crate != null && !_hideInfo) _onRowClick?.Invoke(this);
    }

    void FollowTimer(GameTimer? timer)
    {
        if (timer == CrateResetTimer) return;
        CrateResetTimer?.UnSubscribeFromTimerEndEvent(OnCrateTimerEnded);
        CrateResetTimer = timer;
        timer?.SubscribeToTimerEndEvent(OnCrateTimerEnded);
    }

    void OnCrateTimerEnded(GameTimer timer) => _onTimerEnd?.Invoke();

    /// <summary>Starts or stops the hopping of a crate that can be opened.</summary>
    void SetHopping(bool isHopping)
    {
        if (isHopping && mHopAnimation is { IsPlaying: true }) return;
        mHopAnimation?.Stop();
        mHopAnimation = null;
        var crate = crateIconNormal.Node;
        crate.Angle = isHopping ? kTiltAngle : 0;
        crate.Scale = new(isHopping ? 1.2f : 1);
        crate.Position = new(0, isHopping ? kReadyCrateY : kCrateY);
        if (!isHopping) return;
        mHopAnimation = Tween.Row(
            crate.JumpTo(crate.Position, kHopHeight, jumps: 1, kHopTime),
            crate.TurnTo(-kTiltAngle, 0.12f),
            crate.JumpTo(crate.Position, kHopHeight, jumps: 1, kHopTime),
            crate.TurnTo(kTiltAngle, 0.12f),
            Tween.Wait(kHopPause)).Loop(times: -1);
    }
}
