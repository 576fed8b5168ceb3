using Protocol.Rooms;

namespace Client;

/// <summary>All families of matches that the game can play.</summary>
public static class MatchFamilies
{
    static readonly MatchFamily[] sAll = [new ShooterFamily(), new DeductionFamily(), new SquidFamily(), new PartyFamily()];

    public static IReadOnlyList<MatchFamily> All => sAll;

    /// <summary>That of the running lesson or arena, else that of the current room.</summary>
    public static MatchFamily? Current => Array.Find(sAll, family => family.IsPlayedAlone) ?? Of(GameManager.GetInstance().Mode);

    /// <summary>Who is out, or has left, may read his results while the others still fight: nothing of the match disturbs him.</summary>
    public static bool AreResultsOpen => Current?.ResultScreens.Any(UIManager.Instance.IsOpen) == true;

    /// <summary>Figures ask this in every step: it leaves no garbage.</summary>
    public static MatchFamily? Of(GameMode mode)
    {
        foreach (var family in sAll)
            if (family.Modes.ContainsKey(mode)) return family;
        return null;
    }

    /// <summary>How fast people walk in a mode, its lobby included.</summary>
    public static WalkRules WalkIn(GameMode mode) => Of(mode)?.Walk ?? MatchFamily.UsualWalk;
}
