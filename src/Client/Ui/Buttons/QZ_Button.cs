/*
 * Listens to the button on its own node only while enabled; detaching on disable keeps the sound
 * from playing twice per tap after the component is enabled again.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Plays a sound when the button is tapped.</summary>
public sealed class QZ_Button : Component
{
    [Field] Sound? mButtonClickClip;

    protected override void OnEnabled()
    {
        if (Node.Get<Button>() is { } button) button.Tapped += OnTapped;
    }

    protected override void OnDisabled()
    {
        if (Node.Get<Button>() is { } button) button.Tapped -= OnTapped;
    }

    void OnTapped() => QZ_SoundManager.Instance.PlayAudioClip(mButtonClickClip);
}
