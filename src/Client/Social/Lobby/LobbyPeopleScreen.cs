namespace Client;

/// <summary>Side panel with the other players and the spectators in the lobby.</summary>
public sealed class LobbyPeopleScreen : LobbySidePopUp
{
    [Field] Button mClose = null!;

    public override void OnSetup() => mClose.Tapped += Hide;

    public override void OnPush(Data data)
    {
        PushFinished();
        Show();
    }
}
