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
        // The event's page, where the player registers, must replace the home screen and not only this popup. So the popup closes first.
        bool closesFirst = current.MustRegister;
        if (closesFirst) OnCloseTap();
        // False if the player can't join, or must register first. A message then says why, or the event's page has opened.
        bool mayTakePart = current.IsEventActive ? EventButton.Enter(current) : RoomEntry.CheckSignUpOrOpenPage(current);
        if (mayTakePart && !closesFirst) OnCloseTap();
    }
}
