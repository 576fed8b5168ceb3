namespace Client;

/// <summary>Gallery page with the panel that introduces a squad. No mode uses this panel.</summary>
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
