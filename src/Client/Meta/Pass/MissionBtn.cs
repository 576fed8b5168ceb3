using QZ_MiniTasks;

namespace Client;

/// <summary>Opens the pass at its missions.</summary>
public sealed class MissionBtn : Component
{
    [Field] CustomButtonView btn = null!;

    protected override void OnFirstFrame() => btn.Init("", AudioClipHandler.ClickDefault, () => PumblePassBtn.Enter(missions: true));
}
