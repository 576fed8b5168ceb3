namespace Client;

/// <summary>Gallery page that introduces a squad, as before a match.</summary>
public sealed class SquadRevealPage : PopUp
{
    [Field] SquadRoleRevealScreen mReveal = null!;
    [Field] Label mHeader = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        mReveal.ShowSquadRoleRevealScreen(_ => mHeader.Text = QZ_UI_Screen_Strings.YOU_ARE_A_PUMBLE);
    }

    public override void OnPop() => PopFinished();
}
