using Protocol.Rooms;

namespace Client;

/// <summary>All families of matches that the game can play.</summary>
public static class MatchFamilies
{
    public static readonly IReadOnlyList<MatchFamily> All = [new ShooterFamily(), new DeductionFamily(), new SquidFamily(), new PartyFamily()];

    /// <summary>That of the running lesson or arena, else that of the current room.</summary>
    public static MatchFamily? Current => All.FirstOrDefault(family => family.IsPlayedAlone) ?? Of(GameManager.GetInstance().Mode);

    public static MatchFamily? Of(GameMode mode) => All.FirstOrDefault(family => family.Modes.Contains(mode));
}
