using Protocol.Rooms;

namespace Client;

/// <summary>The name of a player's squad, shown above the player's head on a background in the squad's colour.</summary>
public sealed class SquadNameWidget : Component
{
    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] Graphic imgSquadBg = null!;
    [Field] Label txtSquadName = null!;

    public void SetSquadName(Actor? player)
    {
        txtSquadName.Text = ScriptLocalization.Get(SquadBattleRoyalInfo.AnimalOf(player));
        imgSquadBg.Color = SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadNameColor, player);
    }
}
