namespace Client;

/// <summary>Which event the event screens show, and where their back buttons lead.</summary>
public sealed class EventScreenInputData : ScreenInputData
{
    public List<GameEventEntryDetail> EventEntryDetails = [];
    /// <summary>Id of the event or, for the leaderboard screen, of the leaderboard.</summary>
    public string Id = "";

    /// <summary>Screen to return to. For the screen of an event, null means the list of events.</summary>
    public PopUp.Id? PreviousScreenId;

    /// <summary>Screen to which the list of events returns, if the player gets there from an event.</summary>
    public PopUp.Id? ListPreviousScreenId;

    /// <summary>True to enter the event at once, as if the player had pressed its button.</summary>
    public bool MainMenuCall;
}
