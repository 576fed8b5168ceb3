/*
 * Plays a short scene in which the local player's figure is struck. Open queues the screen and
 * schedules its closing; OnPush prepares the figure and name while all is transparent, and then
 * starts Play, which runs the fade, the guitar and the strike in turn.
 */
using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the local player that lightning has hit them in Floor is Lava.</summary>
public sealed class FloorLavaEliminatedScreen : PopUp
{
    const float kFadeTime = 0.5f, kStrikeDelay = 0.5f;

    [Field] FadeGroup m_canvasGroup = null!;
    [Field] Skeleton mPlayer = null!, DevilPlayerGraphic = null!, animatorElectricWave = null!;
    [Field] Label txtZapped = null!, txtName = null!;

    /// <param name="time">Seconds until the screen closes.</param>
    public static void Open(float time)
    {
        UIManager.Instance.QueuePush(ScreenId.FloorLavaEliminatedScreenId);
        // The time counts from this call, not from the moment the screen appears. The strike comes
        // about 1 s after OnPush (0.5 s fade, 0.5 s delay), so a shorter time would cut it off.
        UIManager.Instance.Schedule(() => UIManager.Instance.CloseScreen(ScreenId.FloorLavaEliminatedScreenId, playAnimation: false), time);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        m_canvasGroup.Alpha = 0;
        txtName.Text = Label.Escape(PartyRoom.Me.Avatar()?.DisplayName ?? "");
        AvatarManager.Instance.SetActorCustomization(PartyRoom.Me, mPlayer, "shock_idle").Forget();
        // Stays hidden during the fade; Play shows it when the guitar starts.
        animatorElectricWave.Node.Active = false;
        Run(Play());
    }

    public override void OnPop() => PopFinished();

    IEnumerator Play()
    {
        yield return m_canvasGroup.FadeTo(1, kFadeTime);
        animatorElectricWave.Node.Active = true;
        animatorElectricWave.Speed = 0.5f;
        DevilPlayerGraphic.Play(track: 0, "guitar_shock", loop: false);
        QZ_SoundManager.Instance.PlayAudioClip("Devil_Guitar");
        yield return Wait.Seconds(kStrikeDelay);
        mPlayer.Play(track: 0, "shock_floor_ver2", loop: false);
        // Follows the single fall clip, so the figure goes back to a looping pose when that ends.
        mPlayer.Queue(track: 0, "shock_idle", loop: true);
        txtZapped.Node.Shake(strength: 6, time: 0.5f);
        QZ_SoundManager.Instance.PlayAudioClip("Lightning");
    }
}
