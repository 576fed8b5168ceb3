namespace Client;

/// <summary>Who will only watch.</summary>
public sealed class LobbySepectatorsListView : LobbyPeopleListView
{
    protected override bool ShowsPlayers => false;
}
