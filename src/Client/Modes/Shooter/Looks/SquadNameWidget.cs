using Protocol.Rooms;

namespace Client;

/// <summary>The name of somebody's squad on its colour.</summary>
public sealed class SquadNameWidget : Component
{
    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] Graphic imgSquadBg = null!;
    [Field] Label txtSquadName = null!;
    /// <summary>Over a head there is no room for the word SQUAD.</summary>
    [Field] bool mShort;

    public void SetSquadName(Actor? player)
    {
        txtSquadName.Text = mShort ? ScriptLocalization.Get(SquadBattleRoyalInfo.AnimalOf(player)) : SquadBattleRoyalInfo.CaptionOf(player);
        imgSquadBg.Color = SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadNameColor, player);
    }
}
