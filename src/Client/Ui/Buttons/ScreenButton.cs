using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>A button whose only job is to open a screen.</summary>
public sealed class ScreenButton : Component
{
    [Field] CustomButtonView mButton = null!;
    [Field] string mScreen = "";
    [Field] bool mHidesCurrent;

    /// <summary>True to open the screen above the current one at once, without closing the <see cref="Fader">curtain</see> first.</summary>
    [Field] bool mIsPopup;

    /// <summary>Opens a screen behind the <see cref="Fader">curtain</see>.</summary>
    public static void Open(PopUp.Id screen, bool hideCurrent, PopUp.Data? data = null) =>
        Fader.ChangeBehind(() => UIManager.Instance.QueuePush(screen, data, shouldHideCurrentScreen: hideCurrent));

    protected override void OnFirstFrame() => mButton.Init(text: "", AudioClipHandler.ClickDefault, () =>
    {
        if (mIsPopup) UIManager.Instance.QueuePush(new PopUp.Id(mScreen));
        else Open(new PopUp.Id(mScreen), mHidesCurrent);
    });
}
