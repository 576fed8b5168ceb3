using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>A button whose only job is to open a screen.</summary>
public sealed class ScreenButton : Component
{
    [Field] CustomButtonView mButton = null!;
    [Field] string mScreen = "";

    protected override void OnFirstFrame() => mButton.Init("", () =>
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(mButton.Node, AudioClipHandler.ClickDefault, () => UIManager.Instance.QueuePush(new PopUp.Id(mScreen))));
}
