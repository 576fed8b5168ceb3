namespace Client;

/// <summary>Somebody I beat again and again, or at last.</summary>
public sealed class DominationPopUpScreen : ShoutPopUp
{
    protected override string WordsFor(Data data) => data.TryGet<string>("msg", out var words) ? words ?? "" : "";
}
