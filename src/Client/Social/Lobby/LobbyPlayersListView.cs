namespace Client;

/// <summary>Who will play along.</summary>
public sealed class LobbyPlayersListView : LobbyPeopleListView
{
    protected override bool ShowsSpectators => false;
}
