using Protocol.Rooms;

namespace Client;

/// <summary>The name of somebody's squad on its colour, over his head.</summary>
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
