namespace Client;

/// <summary>List of the other players in the lobby, without the spectators.</summary>
public sealed class LobbyPlayersListView : LobbyPeopleListView
{
    protected override bool ShowsSpectators => false;
}
