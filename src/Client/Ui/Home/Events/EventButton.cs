using System.Globalization;
using QZ_MiniTasks;
using Quorrels.UI.Screens;
using Tarsel.Analytics;

namespace Client;

/// <summary>The button on the home screen for an event that is running or coming soon.</summary>
public sealed class EventButton : Component
{
    const string kTimeFormat = "yyyy-MM-dd HH:mm:ss";

    [Field] Label eventName = null!;
    [Field] Image backGround = null!;
    [Field] CustomButtonView eventButton = null!;
    [Field] Label tagText = null!;
    [Field] ModeStakes mStakes = null!;

    string eventId = "";
    GameEventEntryDetail? currentEvent;

    static ProfileManager Profile => GameManager.GetInstance().ProfileManager;

    public void Init(string name, string? url, bool isComingSoon, string eventId, GameEventEntryDetail currentEvent)
    {
        this.eventId = eventId;
        this.currentEvent = currentEvent;
        eventButton.Init(text: "", AudioClipHandler.ClickDefault, OnEventButtonTapped);
        eventName.Text = ScriptLocalization.Get(name).ToUpperInvariant();
        IconManager.Instance.DownloadAndSetIconSprite(url, backGround);
        string tag = isComingSoon ? "COMING SOON" : "NEW EVENT";
        tagText.Text = ScriptLocalization.Get(tag);
        mStakes.Show(isComingSoon ? null : currentEvent);
        if (currentEvent.eventCustomData?.PopupDetails?.ShouldResetPopupCountDaily == true) ResetEventPopupShowCount();
        CacheTutorialImages();
    }

    /// <summary>Downloads the images of the event's rules in advance.</summary>
    public void CacheTutorialImages()
    {
        var rules = currentEvent?.eventCustomData?.GameEventTutorial?.Tutorial ?? [];
        foreach (var rule in rules) IconManager.Instance.DownloadAndSetIconSprite(rule.Image, image: null);
    }

    public void OnEventButtonTapped()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (CanShowEventPopup) ShowEventPopup();
        else OnPlayButtonTapped();
    }

    public bool CanShowEventPopup => Profile.EventPopupShowCount < (currentEvent?.eventCustomData?.PopupDetails?.EventPopupShowCount ?? 0);

    public void ShowEventPopup()
    {
        if (GameEventManager.GetInstance()?.GetEventDetails(eventId) is not { } details) return;
        EventScreenPopup.Open(details);
        Profile.EventPopupShowCount++;
        Profile.LastEventPopupShowTime = VLSDKManager.ServerTime.ToString(kTimeFormat, CultureInfo.InvariantCulture);
    }

    public void OnPlayButtonTapped()
    {
        if (currentEvent is { IsEventActive: true })
        {
            Enter(currentEvent);
            return;
        }
        // Players who must sign up can do so before the event begins, so the event's page opens for them. All others get a message.
        bool hasOpenedPage = !RoomEntry.CheckSignUpOrOpenPage(currentEvent);
        if (!hasOpenedPage) ToastMessageHandler.Instance?.ShowToastmessage(WhyClosed(currentEvent));
    }

    /// <summary>Message for the player that the event is coming soon or, if it has ended since it was shown, that it is over.</summary>
    public static string WhyClosed(GameEventEntryDetail? entry) =>
        entry is { HasEventEnded: true } ? QZ_UI_Screen_Strings.EVENT_ENDED : QZ_UI_Screen_Strings.COMING_SOON;

    /// <summary>
    /// Asks the server for a match of the event. The home screen opens the lobby as soon as the server has found a room. If the player can't join, shows why
    /// and returns false.
    /// </summary>
    public static bool Enter(GameEventEntryDetail entry)
    {
        if (!RoomEntry.CheckConnectionOrShowAlert() || !RoomEntry.CheckSignUpOrOpenPage(entry) || !RoomEntry.CheckFeeOrShowMessage(entry)) return false;
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Event_Btn);
        UIManager.Instance.PushLoadingScreen(isScene: true);
        GameManager.GetInstance().QuickPlay(entry);
        return true;
    }

    /// <summary>Resets the number of times that the popup was shown. Does nothing if the popup was already shown today, by the server's clock.</summary>
    public void ResetEventPopupShowCount()
    {
        var isKnown = DateTime.TryParseExact(Profile.LastEventPopupShowTime, kTimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var last);
        if (isKnown && last.Date == VLSDKManager.ServerTime.Date) return;
        Profile.EventPopupShowCount = 0;
    }
}
