using Protocol.Rooms;

namespace Client;

/// <summary>Introduces a squad battle royale: shows the player's squad in its colours, and where it lands.</summary>
public sealed class SquadBattleRoyaleRevealScreen : RevealScreen
{
    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] Label txtSquads = null!;
    [Field] Label txtSquadsGlow = null!;
    [Field] Label txtSquadName = null!;
    [Field] Label txtSpawnLocation = null!;
    [Field] Node mRow = null!;
    [Field] Template mCard = null!;
    [Field] List<Graphic> mCurtains = [];

    Actor? myActor;

    protected override void Fill()
    {
        myActor = Room.MyPlayer();
        txtTeamBattle.Text = NameOfMatch(ScriptLocalization.Get("BATTLE ROYALE"));
        txtSquads.Text = txtSquadsGlow.Text = ScriptLocalization.Get("SQUADS");
        Echo(txtSquadsGlow);
        txtObjective.Text = ScriptLocalization.Get("BE THE LAST SQUAD STANDING");
        bool plays = myActor is not null && !myActor.IsSpectator();
        txtSquadName.Text = plays ? SquadBattleRoyalInfo.CaptionOf(myActor) : QZ_UI_Screen_Strings.SPECTATOR;
        string? place = plays ? CTFSpawnPositionScript.Instance?.GetSquadBRSpawnLocationName(myActor!) : null;
        txtSpawnLocation.Text = place?.ToUpperInvariant() ?? "";
        txtSpawnLocation.Node.Parent!.Active = txtSpawnLocation.Text != "";
        if (myActor is null) return;
        if (plays)
        {
            txtSquadName.Color = SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadNameColor, myActor);
            var colors = SquadBattleRoyalInfo.Find(squadColorInfo.SquadRevealColor, SquadBattleRoyalInfo.AnimalOf(myActor));
            foreach (var curtain in mCurtains) curtain.Color = colors.BottomGradientColor;
        }
        List<Actor> shown = plays ? Room.GetMySquadPlayers() ?? [] : [myActor];
        foreach (var (order, player) in shown.Index())
        {
            var card = mCard.Make(mRow);
            card.Get<SquadBattleRoyaleRevealAvatar>()!.SetAvatar(player, squadColorInfo);
            Deal(card, order);
        }
    }
}
