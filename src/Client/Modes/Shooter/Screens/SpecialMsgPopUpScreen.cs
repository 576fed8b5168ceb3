namespace Client;

/// <summary>Something rare is about to happen on the map.</summary>
public sealed class SpecialMsgPopUpScreen : ShoutPopUp
{
    protected override float Stays => 3.5f;
    protected override string WordsFor(Data data) => data.TryGet<string>("msg", out var words) ? words ?? "" : "";
}
