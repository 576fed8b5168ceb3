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

    /// <summary>What the cell shows. <see cref="OnlyImage"/> is for a crate in any state whose info is hidden.</summary>
    enum View { Empty, OnlyImage, Locked, Unlocking, Ready }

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
        var view = ViewFor(crate);
        bool isReady = view == View.Ready, isUnlocking = view == View.Unlocking;
        emptyState.Active = view == View.Empty;
        claimBg.Active = isReady;
        unlockInfoBg.Active = isUnlocking;
        defaultBg.Active = view is View.OnlyImage or View.Locked;
        crateIconNormal.Node.Active = view != View.Empty;
        crateUnlockTimer.Node.Active = isUnlocking;
        bool hasInfo = view is not (View.Empty or View.OnlyImage);
        unlockInfoText.Node.Active = hasInfo;
        // Only one crate can be unlocked at a time, so the others show a lock.
        lockIcon.Active = view == View.Locked && GameManager.GetInstance().CrateManager?.GetCrateSlotsInProgress().Any() == true;
        unlockInfoText.Alpha = lockIcon.Active ? 0.6f : 1;
        FollowTimer(isUnlocking ? crate!.BattleCaseUnlockTimer : null);
        SetHopping(isReady);
        // Despite its name, the step CrateGemUnlockHint is also used for a crate that is ready to be opened.
        mMark.tutorialStep = isReady ? CrateTutorialSteps.CrateGemUnlockHint : CrateTutorialSteps.CrateTap;
        mMark.Enabled = isReady || (hasInfo && crate is { CanUnlock: true });
        if (crate is null) return;
        crateIconNormal.SetCrateUI(crate.Data!.Image);
        mShownTime = -1;
        unlockInfoText.Text = isReady ? ScriptLocalization.Get("OPEN!") : Util.GetShortTimeDurationString(TimeSpan.FromSeconds(crate.Duration));
    }

    View ViewFor(IBattleCaseSlot? crate)
    {
        if (crate is null) return View.Empty;
        if (_hideInfo) return View.OnlyImage;
        if (crate.IsUnlockInProgress) return View.Unlocking;
        return crate.CanClaim ? View.Ready : View.Locked;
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
