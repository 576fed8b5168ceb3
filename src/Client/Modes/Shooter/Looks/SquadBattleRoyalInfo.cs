using Protocol.Rooms;

namespace Client;

/// <summary>The colours of the squads in a battle royale, for each place that shows them.</summary>
public sealed class SquadBattleRoyalInfo
{
    static readonly SquadBattleRoyal sWhite = new();

    public List<SquadBattleRoyal> SquadRevealColor { get; set; } = [];
    public List<SquadBattleRoyal> SquadHudColor { get; set; } = [];
    public List<SquadBattleRoyal> SquadNameColor { get; set; } = [];
    public List<SquadBattleRoyal> SquadKillScreenColor { get; set; } = [];

    /// <summary>The colours of a squad; white if the list doesn't contain it.</summary>
    public static SquadBattleRoyal Find(List<SquadBattleRoyal> colors, string? squadName) =>
        colors.Find(entry => string.Equals(entry.sSquadName, squadName, StringComparison.OrdinalIgnoreCase)) ?? sWhite;

    public static Color GetTopGredientColors(List<SquadBattleRoyal> colors, Actor? member) => Find(colors, AnimalOf(member)).TopGradientColor;

    public static string AnimalOf(Actor? member) => GameManager.GetInstance().GameData.State.GetSquadByActor(member)?.AnimalName ?? "";

    /// <summary>The title of a player's squad, for example SQUAD SHARKS.</summary>
    public static string CaptionOf(Actor? member) => $"{ScriptLocalization.Get("SQUAD")} {ScriptLocalization.Get(AnimalOf(member))}".ToUpperInvariant();

    /// <summary>Shows the name of a player's squad on its colour.</summary>
    public void ShowName(Graphic plate, Label name, Actor? member)
    {
        plate.Color = GetTopGredientColors(SquadNameColor, member);
        name.Text = CaptionOf(member);
    }

    public Sprite? SignOf(Actor? member)
    {
        string sign = Find(SquadNameColor, AnimalOf(member)).sHintName;
        return Content.Get<Sprite>(string.IsNullOrEmpty(sign) ? "mode_squad_royale" : $"squad_{sign}");
    }
}
