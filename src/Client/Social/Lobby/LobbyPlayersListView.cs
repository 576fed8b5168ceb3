namespace Client;

/// <summary>List of the participants in the lobby.</summary>
public sealed class LobbyPlayersListView : LobbyPeopleListView
{
    protected override bool ShowsSpectators => false;
}
