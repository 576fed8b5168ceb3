/*
 * Plays the ejection in the prison as one chain of coroutines, which EjectScreen starts through
 * InitailizePrisionEjectScreen. SetUIElements dresses the figures, waits until the screen is
 * visible and, if somebody is ejected, hands over to the lever, which leads either to the cage or
 * to the caller's own fall. The chain ends by calling the callback that shows the text. The
 * players and the callback are kept in fields that the steps share, so they must be set before the
 * coroutine runs.
 */
using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The animation that <see cref="EjectScreen"/> plays in the prison. Usually a cage lifts the ejected player out of the yard.</summary>
public sealed class EjectScreenPrisionMap : Component
{
    /// <summary>
    /// Once the screen is seen, the text follows after 0.8 s without an ejection, after 0.8 + 0.8 +
    /// 0.9 + 0.6 = 3.1 s with the cage, and after 0.8 + 0.8 + 1.2 = 2.8 s if the caller is ejected.
    /// EjectScreen schedules its closing separately, so longer times here leave less time to read.
    /// </summary>
    const float kStartDelay = 0.8f, kLeverTime = 0.8f, kCageFallTime = 0.9f, kLiftTime = 0.6f, kLiftHeight = 1300, kJumpHeight = 200, kJumpTime = 1.2f;

    [Field] Skeleton mReportedPlayer = null!, mReportedPlayerBase = null!, mEjectedPlayer = null!, mEjectCellFront = null!, mEjectCellBack = null!;
    [Field] PetUIController ReportedPlayerPetSpine = null!, EjectedPlayerPetSpine = null!;
    [Field] Node mEjectCellBase = null!, mJumpEndPoint = null!;
    [Field] Sound mPlayerLiftClip = null!;

    Player? mReportedPlayerDetail, mEjectedPlayerDetail;
    Action? OnAnimationComplete;

    /// <summary>
    /// False if nobody is ejected, even when the caller is missing too.
    /// </summary>
    bool IsCallerEjected => mEjectedPlayerDetail != null && mEjectedPlayerDetail.Id == mReportedPlayerDetail?.Id;

    /// <param name="reportedPlayer">The player who has called the meeting.</param>
    public void InitailizePrisionEjectScreen(Player? reportedPlayer, Player? ejectedPlayer, Action onAnimComplete)
    {
        mReportedPlayerDetail = reportedPlayer;
        mEjectedPlayerDetail = ejectedPlayer;
        OnAnimationComplete = onAnimComplete;
        Run(SetUIElements());
    }

    /// <summary>Shows the players, and then plays the whole animation.</summary>
    IEnumerator SetUIElements()
    {
        var reported = mReportedPlayerDetail;
        var ejected = mEjectedPlayerDetail;
        mReportedPlayerBase.Play(track: 0, "stage_idle", loop: true);
        mReportedPlayer.Node.Active = reported != null;
        // The cage is only for somebody other than the caller; its active state also decides below
        // whether the ejected figure is loaded.
        mEjectCellBase.Active = ejected != null && !IsCallerEjected;
        ReportedPlayerPetSpine.ShowPetOf(reported, "idle");
        EjectedPlayerPetSpine.ShowPetOf(IsCallerEjected ? null : ejected, "idle");
        if (reported != null) yield return mReportedPlayer.Show(reported, "out_sreen_liver_idle", loop: false);
        if (mEjectCellBase.Active) yield return mEjectedPlayer.Show(ejected, "idle");
        var screen = Node.GetAbove<EjectScreen>()!;
        yield return Wait.Until(() => screen.IsSeen);
        yield return Wait.Seconds(kStartDelay);
        if (ejected != null) yield return ShowLeverPullAnim();
        // Reached without an ejection, too, since the text must also tell that nobody left.
        Safely.Call(OnAnimationComplete);
    }

    IEnumerator ShowLeverPullAnim()
    {
        if (mReportedPlayerDetail != null) mReportedPlayer.Play(track: 0, "out_sreen_liver_idle3", loop: false);
        // Passes even without a caller to pull the lever, so the timing stays the same.
        yield return Wait.Seconds(kLeverTime);
        yield return IsCallerEjected ? ShowSelfEjectAnim() : ShowCageLiftAnim();
    }

    IEnumerator ShowCageLiftAnim()
    {
        EjectedPlayerPetSpine.PlayPetAnimation("sad", loop: true);
        ReportedPlayerPetSpine.PlayPetAnimation("happy", loop: true);
        mEjectedPlayer.Play(track: 0, "eject2", loop: false);
        mEjectCellBack.Play(track: 0, "cell_back_fall", loop: false);
        mEjectCellFront.Play(track: 0, "cell_front_fall", loop: false);
        yield return Wait.Seconds(kCageFallTime);
        QZ_SoundManager.Instance.PlayAudioClip(mPlayerLiftClip);
        // The height is relative to where the cage stands, and null leaves its horizontal position
        // alone.
        yield return mEjectCellBase.MoveTo(x: null, mEjectCellBase.Position.Y + kLiftHeight, kLiftTime).With(Ease.InBack);
    }

    IEnumerator ShowSelfEjectAnim()
    {
        mReportedPlayerBase.Play(track: 0, "stage_eject", loop: false);
        mReportedPlayer.Play(track: 0, "self_eject2", loop: false);
        QZ_SoundManager.Instance.PlayAudioClip("Eject_Fall");
        ReportedPlayerPetSpine.PlayPetAnimation("sad", loop: true);
        // The caller is the ejected player here, so the caller's figure jumps and is hidden only
        // after landing.
        yield return mReportedPlayer.Node.JumpTo(mJumpEndPoint.Position, kJumpHeight, jumps: 1, kJumpTime);
        mReportedPlayer.Node.Active = false;
    }
}
