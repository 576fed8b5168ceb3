namespace Client;

/// <summary>Which event the event screens show, and where they lead back to.</summary>
public sealed class EventScreenInputData : ScreenInputData
{
    public List<GameEventEntryDetail> EventEntryDetails = [];
    public string Id = "";
    public PopUp.Id? PreviousScreenId;
    public bool MainMenuCall;
}
