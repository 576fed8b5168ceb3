/*
 * Loops a cleaning sound on the second audio source for as long as the player wipes.
 */
namespace QZ_MiniTasks;

/// <summary>The dirt on a mirror.</summary>
public sealed class MSMirrorOverlay : WipeArea
{
    [Field] Sound CleaningSound = null!;

    bool isSoundPlaying;

    protected override void Stroke(Vector2? at, bool isWiping)
    {
        // Acts only when wiping starts or ends, so further strokes don't restart the loop.
        if (isSoundPlaying == isWiping) return;
        isSoundPlaying = isWiping;
        if (isSoundPlaying) QZ_SoundManager.Instance.PlayAudioClip(CleaningSound, shouldUseSecondAudioSource: true, shouldLoop: true);
        else QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);
    }
}
