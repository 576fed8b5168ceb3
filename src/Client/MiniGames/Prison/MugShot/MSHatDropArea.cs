/*
 * Hands a part that is dropped on the figure, or tapped in the tray, to MSGameManager.Try, and
 * plays the sound if it fits.
 */
namespace JB_MiniTasks.MugShot;

/// <summary>The figure that the player dresses.</summary>
public sealed class MSHatDropArea : Component
{
    [Field] Sound mHatPlaceClip = null!;

    protected override void OnDrop(Pointer p)
    {
        if (p.Dragged?.Get<MSCharacter>() is { isDragged: true } item) Put(item);
    }

    public void Put(MSCharacter item)
    {
        if (Node.GetAbove<MSGameManager>()!.Try(item)) QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(mHatPlaceClip);
    }
}
