/*
 * Shows the can wherever the stroke is, hides it when there is no position, and loops the spray
 * sound for as long as wiping lasts.
 */
using QZ_MiniTasks;

namespace JB_MiniTasks.BlindTheCamera;

/// <summary>The area that the player sprays, with the can at the finger.</summary>
public sealed class BL_SprayPaint : WipeArea
{
    [Field] Image emitter = null!;
    [Field] Sound SpraySound = null!;

    bool isSoundPlaying;

    public void TakeCan(Sprite can) => emitter.Sprite = can;

    protected override void Stroke(Vector2? at, bool isWiping)
    {
        emitter.Node.Active = at is not null;
        if (at is { } place) emitter.Node.WorldPosition = place;
        // Only a change of isWiping gets past here, so repeated strokes don't start the loop
        // again.
        if (isSoundPlaying == isWiping) return;
        isSoundPlaying = isWiping;
        if (isSoundPlaying) QZ_SoundManager.Instance.PlayAudioClip(SpraySound, shouldUseSecondAudioSource: true, shouldLoop: true);
        else QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);
    }
}
