namespace Client;

/// <summary>List of the spectators in the lobby.</summary>
public sealed class LobbySepectatorsListView : LobbyPeopleListView
{
    protected override bool ShowsPlayers => false;
}
