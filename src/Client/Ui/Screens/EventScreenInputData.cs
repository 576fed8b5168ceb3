namespace Client;

/// <summary>Which event the event screens show, and where they lead back to.</summary>
public sealed class EventScreenInputData : ScreenInputData
{
    public List<GameEventEntryDetail> EventEntryDetails = [];
    public string Id = "";

    /// <summary>None leads back to the list of the events.</summary>
    public PopUp.Id? PreviousScreenId;

    /// <summary>Where that list leads back to.</summary>
    public PopUp.Id? ListPreviousScreenId;

    /// <summary>Straight into the match, if nothing is in the way.</summary>
    public bool MainMenuCall;
}
