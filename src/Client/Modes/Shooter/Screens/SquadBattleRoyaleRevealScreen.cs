/*
 * Fills the reveal for one of three viewers: one without a player, a spectator, or a squad member.
 * Fill writes the common titles, then ShowNameAndPlace, ShowSquadColors and DealCards add what
 * suits the viewer. Only a squad member gets squad colours and a landing place.
 */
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
        if (myActor is null)
        {
            // Without a player there is nobody to make a card for, so the row gets none.
            ShowNameAndPlace(QZ_UI_Screen_Strings.SPECTATOR, place: null);
        }
        else if (myActor.IsSpectator())
        {
            ShowNameAndPlace(QZ_UI_Screen_Strings.SPECTATOR, place: null);
            DealCards([myActor]);
        }
        else
        {
            // If there is no spawn script, the place is null and its panel stays hidden.
            ShowNameAndPlace(SquadBattleRoyalInfo.CaptionOf(myActor), CTFSpawnPositionScript.Instance?.GetSquadBRSpawnLocationName(myActor));
            ShowSquadColors(myActor);
            DealCards(Room.GetMySquadPlayers() ?? []);
        }
    }

    /// <param name="place">Where the squad lands; null to show no place.</param>
    void ShowNameAndPlace(string name, string? place)
    {
        txtSquadName.Text = name;
        txtSpawnLocation.Text = place?.ToUpperInvariant() ?? "";
        // The test is on the final text, so a null place and an empty name both hide the whole
        // panel, not just the label.
        txtSpawnLocation.Node.Parent!.Active = txtSpawnLocation.Text != "";
    }

    void ShowSquadColors(Actor member)
    {
        // The name takes its colour from a different set than the curtains, which use the bottom
        // colour of the set that the cards use too.
        txtSquadName.Color = SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadNameColor, member);
        var colors = SquadBattleRoyalInfo.Find(squadColorInfo.SquadRevealColor, SquadBattleRoyalInfo.AnimalOf(member));
        foreach (var curtain in mCurtains) curtain.Color = colors.BottomGradientColor;
    }

    void DealCards(List<Actor> players)
    {
        // The order counts from 0 in list order and is handed to Deal with the card, after
        // SetAvatar has set its content and scale.
        foreach (var (order, player) in players.Index())
        {
            var card = mCard.Make(mRow);
            card.Get<SquadBattleRoyaleRevealAvatar>()!.SetAvatar(player, squadColorInfo);
            Deal(card, order);
        }
    }
}
