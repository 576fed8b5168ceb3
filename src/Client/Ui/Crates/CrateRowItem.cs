/*
 * Draws one crate slot and reports taps on it. SetCrateUI stores the slot, switches on the nodes
 * that fit its state and starts or stops the hopping. While the slot is unlocking, OnFrame keeps
 * the countdown and the bar current. Disabling stops the tween, and enabling starts it again if
 * the stored crate can be claimed.
 */
using Client;

namespace Quorrels.UI;

/// <summary>One place of the row: free, waiting, counting down, or hopping because it may be opened.</summary>
public sealed class CrateRowItem : Component
{
    const float kHop = 14, kHopTime = 0.36f, kRest = 1.1f, kTilt = 7;

    [Field] Button m_rowBtn = null!;
    [Field] Node emptyState = null!;
    [Field] Node defaultBg = null!;
    [Field] Node waitingBg = null!;
    [Field] Node claimBg = null!;
    [Field] Image crateIcon = null!;
    [Field] Label unlockInfoText = null!;
    [Field] Slider crateUnlockTimer = null!;
    [Field] Node lockIcon = null!;

    IBattleCaseSlot? mCrate;
    Tween? mHopping;
    long mShownTime;

    public Action<CrateRowItem>? OnRowClick { get; set; }
    public IBattleCaseSlot? Crate => mCrate;

    public void SetCrateUI(IBattleCaseSlot? crate)
    {
        mCrate = crate;
        // A slot without Data counts as empty here, although mCrate still refers to it; that is
        // why the tap handler checks Data again.
        bool isFull = crate?.Data != null, unlocks = isFull && crate!.IsUnlockInProgress, isReady = isFull && crate!.CanClaim;
        emptyState.Active = !isFull;
        claimBg.Active = isReady;
        defaultBg.Active = unlocks;
        waitingBg.Active = isFull && !unlocks && !isReady;
        crateIcon.Node.Active = unlockInfoText.Node.Active = isFull;
        crateUnlockTimer.Node.Active = unlocks;
        lockIcon.Active = waitingBg.Active;
        Hop(isReady);
        if (!isFull) return;
        crateIcon.Sprite = Content.Get<Sprite>(crate!.Data!.Image);
        unlockInfoText.Alpha = waitingBg.Active ? 0.75f : 1;
        // No remaining time of zero or more equals -1, so the next OnFrame redraws an unlocking
        // crate even if the previous one had the same time left.
        mShownTime = -1;
        unlockInfoText.Text = isReady ? ScriptLocalization.Get("OPEN!") : Tarsel.Util.GetShortTimeDurationString(TimeSpan.FromSeconds(crate.Duration));
    }

    protected override void OnCreated() => m_rowBtn.Tapped += () =>
    {
        if (mCrate?.Data != null) OnRowClick?.Invoke(this);
    };

    protected override void OnFrame()
    {
        if (mCrate is not { IsUnlockInProgress: true } crate || crate.TimeRemaining == mShownTime) return;
        mShownTime = crate.TimeRemaining;
        unlockInfoText.Text = Tarsel.Util.GetTimeDurationString(TimeSpan.FromSeconds(mShownTime), 2);
        // The bar fills as time runs out: with a Duration of 3600 and 900 left it stands at 1 -
        // 0.25 = 0.75. A Duration of zero gives a full bar instead of a division by zero.
        crateUnlockTimer.SetSilently(crate.Duration > 0 ? 1 - (float)mShownTime / crate.Duration : 1);
    }

    protected override void OnDisabled() => Hop(false);

    protected override void OnEnabled() => Hop(mCrate is { Data: not null, CanClaim: true });

    /// <summary>A ready crate cannot keep still.</summary>
    void Hop(bool hops)
    {
        // A reload may report the same ready crate again; the running hop then goes on instead of
        // starting over.
        if (hops && mHopping is { IsPlaying: true }) return;
        mHopping?.Stop();
        mHopping = null;
        var crate = crateIcon.Node;
        (crate.Angle, crate.Scale, crate.Position) = (hops ? kTilt : 0, new(hops ? 1.2f : 1), new(0, hops ? 42 : 32));
        if (!hops) return;
        // The crate starts at +7 degrees, turns to -7 after the first jump and back to +7 after
        // the second, so the loop closes without a jerk.
        mHopping = Tween.Row(
            crate.JumpTo(new(0, 42), kHop, 1, kHopTime),
            crate.TurnTo(-kTilt, 0.12f),
            crate.JumpTo(new(0, 42), kHop, 1, kHopTime),
            crate.TurnTo(kTilt, 0.12f),
            Tween.Wait(kRest)).Loop(-1);
    }
}
