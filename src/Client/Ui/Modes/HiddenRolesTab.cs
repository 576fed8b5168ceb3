using QZ_MiniTasks;

namespace Client;

/// <summary>A short way to the posters of the hidden-role modes, each of which leads straight into a match.</summary>
public sealed class HiddenRolesTab : Component
{
    [Field] CustomButtonView mButton = null!;

    protected override void OnFirstFrame() => mButton.Init("", AudioClipHandler.ClickDefault, () => Fader.Behind(RoomEntry.OpenQuickPlay));
}
