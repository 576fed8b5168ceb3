namespace Client;

/// <summary>Everybody else in my lobby, on a panel at its side.</summary>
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
