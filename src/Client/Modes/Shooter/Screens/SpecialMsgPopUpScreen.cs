namespace Client;

/// <summary>Something rare is about to happen on the map.</summary>
public sealed class SpecialMsgPopUpScreen : ShoutPopUp
{
    [Field] Label txtMsg = null!;

    public override void InitializeUI(Data data) => txtMsg.Text = (data.Get<string>("msg") ?? "").ToUpperInvariant();
}
