using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Quorrels.UI.Screens;

/// <summary>Describes an event, with buttons to play it and to read its rules.</summary>
public sealed class EventScreenPopup : PopUp
{
    [Field] Label title = null!;
    [Field] Label description = null!;
    [Field] Image backGround = null!;
    [Field] CustomButtonView playButton = null!;
    [Field] CustomButtonView closeButton = null!;
    [Field] CustomButtonView tutorialButton = null!;
    [Field] EventTutorialView eventTutorialView = null!;
    [Field] ModeStakes mStakes = null!;

    GameEventEntryDetail? _currentEvent;

    public static void Open(GameEventEntryDetail details) => UIManager.Instance.QueuePush(ScreenId.EventPopup, new() { ["EventDetails"] = details });

    public override void OnSetup() => closeButton.Init(text: "", OnCloseTap);

    public override void OnPush(Data data)
    {
        PushFinished();
        _currentEvent = data.Get<GameEventEntryDetail>("EventDetails");
        if (_currentEvent == null) OnCloseTap();
        else Init(_currentEvent);
    }

    public override void OnPop() => PopFinished();

    public void OnCloseTap() => UIManager.Instance.CloseScreenById(id.name);

    void Init(GameEventEntryDetail current)
    {
        var details = current.eventCustomData;
        title.Text = ScriptLocalization.Get(current.eventEntry?.Title).ToUpperInvariant();
        description.Text = ScriptLocalization.Get(details?.PopupDetails?.Description);
        IconManager.Instance.DownloadAndSetIconSprite(details?.eventTileBgImg, backGround);
        playButton.Init(PlayButtonTextFor(current).ToUpperInvariant(), AudioClipHandler.ClickDefault, OnPlayButtonTapped);
        playButton.Node.Get<Button>()!.Ring = current.IsFree;
        mStakes.Show(current.IsEventActive ? current : null);
        bool hasRules = details?.GameEventTutorial != null;
        tutorialButton.Node.Active = hasRules;
        eventTutorialView.Node.Active = false;
        if (hasRules) tutorialButton.Init(text: "", AudioClipHandler.ClickDefault, OnTutorialButtonTapped);
    }

    static string PlayButtonTextFor(GameEventEntryDetail current)
    {
        if (current is { MustRegister: true, HasEventEnded: false }) return PRE_REGISTER;
        return current.IsEventActive ? PLAY : EventButton.WhyClosed(current);
    }

    void OnTutorialButtonTapped() => eventTutorialView.Init(_currentEvent!);

    void OnPlayButtonTapped()
    {
        var current = _currentEvent!;
        if (current.MustRegister)
        {
            // Closes first, so that the event's page replaces the home screen and not only this popup.
            OnCloseTap();
            // Both open that page, unless the player has signed up since the popup was opened.
            if (current.IsEventActive) EventButton.Enter(current);
            else RoomEntry.CheckSignUpOrOpenPage(current);
            return;
        }
        if (current.IsEventActive)
        {
            // A player who can't join was told why, and stays here.
            bool hasEntered = EventButton.Enter(current);
            if (hasEntered) OnCloseTap();
            return;
        }
        // There is nothing to play, so the button only closes the popup, unless the event requires a sign-up by now.
        bool hasOpenedPage = !RoomEntry.CheckSignUpOrOpenPage(current);
        if (!hasOpenedPage) OnCloseTap();
    }
}
