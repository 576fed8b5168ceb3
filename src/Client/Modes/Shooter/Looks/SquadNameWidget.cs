using Protocol.Rooms;

namespace Client;

/// <summary>The name of a player's squad above their head, on its colour.</summary>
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
