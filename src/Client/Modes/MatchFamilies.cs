using Protocol.Rooms;

namespace Client;

/// <summary>All families of modes, and which of them is played now.</summary>
public static class MatchFamilies
{
    static readonly MatchFamily[] sAll = [new ShooterFamily(), new DeductionFamily(), new SquidFamily(), new PartyFamily()];

    public static IReadOnlyList<MatchFamily> All => sAll;

    /// <summary>The family of the running tutorial or arena, else that of the current room's mode.</summary>
    public static MatchFamily? Current => Array.Find(sAll, family => family.IsPlayedAlone) ?? Of(GameManager.GetInstance().Mode);

    /// <summary>
    /// True while a result screen is open. An eliminated player may read it while the others play on, and the match must not interrupt that.
    /// </summary>
    public static bool AreResultsOpen => Current?.ResultScreens.Any(UIManager.Instance.IsOpen) == true;

    /// <summary>The family that plays a mode. Figures ask for it in every step, so this must not allocate memory.</summary>
    public static MatchFamily? Of(GameMode mode)
    {
        foreach (var family in sAll)
            if (family.Modes.ContainsKey(mode)) return family;
        return null;
    }

    /// <summary>Walking speeds in the current room.</summary>
    /// <param name="mode">The room's mode.</param>
    public static WalkRules WalkIn(GameMode mode) => Of(mode)?.Walk ?? MatchFamily.UsualWalk;
}
