using Client;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Quorrels.UI.Screens;

/// <summary>A button whose only job is to open a screen.</summary>
public sealed class ScreenButton : Component
{
    [Field] CustomButtonView mButton = null!;
    [Field] string mScreen = "";
    [Field] bool mHidesCurrent;

    /// <summary>Opens over what is there, without the curtain.</summary>
    [Field] bool mIsPopup;

    /// <summary>Under this name a tap is reported; empty: not at all.</summary>
    [Field] string mReportedAs = "";

    /// <summary>Behind the curtain.</summary>
    public static void Open(PopUp.Id screen, bool hideCurrent, PopUp.Data? data = null) =>
        Fader.Behind(() => UIManager.Instance.QueuePush(screen, data, shouldHideCurrentScreen: hideCurrent));

    protected override void OnFirstFrame() => mButton.Init("", AudioClipHandler.ClickDefault, () =>
    {
        if (mReportedAs != "") QZGameAnalyticsDataHandler.LogUIInteractionEvent("Click", "Home_Screen", mReportedAs, "Home_Screen_UI");
        if (mIsPopup) UIManager.Instance.QueuePush(new PopUp.Id(mScreen));
        else Open(new PopUp.Id(mScreen), mHidesCurrent);
    });
}
