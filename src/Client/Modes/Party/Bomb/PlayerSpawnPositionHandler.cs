using Client;
using Protocol.Rooms;

namespace PassTheBomb;

/// <summary>Determines where the players of Pass the Bomb stand: in a circle, which gets smaller with fewer players.</summary>
static class PlayerSpawnPositionHandler
{
    // Half the width of the circle is the X offset times the radius, half its height the Y offset times the radius. All three grow with the number of players.
    const float kCentreY = -0.7f, fXOffsetMin = 1.2f, fXOffsetMax = 2.1f, fYOffsetMin = 0.8f, fYOffsetMax = 1.1f, fRaduisMin = 1.5f, fRaduisMax = 2.6f;
    const float kNameOffset = 1;

    /// <summary>How strongly players are moved away from the left and right end of the circle, so that they don't hide the face of the player there.</summary>
    const float kEndGap = 0.33f;

    static PartyRules Rules => MatchRules.Of<PartyRules>();
    public static int fMaxPlrs => Rules.Squads.Length * Rules.PerSquad;

    /// <summary>The players who are still in the round, counter-clockwise from the right end of the circle.</summary>
    public static List<Actor> mPTBPlayersAsPerIndex => [.. PartyRoom.State.Players()
        .Where(player => !player.IsEleminated() && GameManager.GetPassTheBombCompData(player) is { PositionIndex: >= 0 })
        .OrderByDescending(player => GameManager.GetPassTheBombCompData(player)!.PositionIndex)];

    public static Actor? At(int positionIndex) =>
        mPTBPlayersAsPerIndex.Find(player => GameManager.GetPassTheBombCompData(player)!.PositionIndex == positionIndex);

    /// <summary>The player to whom the given player throws the bomb; null if there is none.</summary>
    public static Actor? NextOf(Actor? player) => GameManager.GetPassTheBombCompData(player) is { } comp ? At(comp.NextPlayerIndex) : null;

    /// <summary>The player who throws the bomb to the given one.</summary>
    public static Actor? PreviousOf(Actor? player) => mPTBPlayersAsPerIndex.Find(thrower => NextOf(thrower)?.Id == player?.Id);

    public static Vector2? GetPlayerSpawnPositionFor(Actor player)
    {
        var circle = mPTBPlayersAsPerIndex;
        int index = circle.FindIndex(other => other.Id == player.Id);
        if (index < 0) return null;
        float angle = MathF.Tau * index / circle.Count;
        // Mostly moves the players right next to an end: at the end itself the sine is 0, and far from both ends the cube of the cosine is small.
        float awayFromEnd = kEndGap * MathF.Sin(angle) * MathF.Pow(MathF.Cos(angle), 3);
        angle += awayFromEnd;
        return Radii(circle.Count) * new Vector2(MathF.Cos(angle), MathF.Sin(angle)) + new Vector2(0, kCentreY);
    }

    /// <summary>
    /// Horizontal offset of a player's name from their feet. Near the left and right end of the circle, the player in front would hide the name, so the name is
    /// moved away from that player.
    /// </summary>
    public static float NameOffsetAt(Vector2 place)
    {
        // From -1 at the left end of the circle to 1 at the right end.
        float side = place.X / Radii(mPTBPlayersAsPerIndex.Count).X;
        // Squared with its sign, so that names far from the ends hardly move.
        float outwards = kNameOffset * side * MathF.Abs(side);
        // In the upper half of the circle the player in front stands farther out, in the lower half farther in.
        bool isInUpperHalf = place.Y > kCentreY;
        return isInUpperHalf ? -outwards : outwards;
    }

    static Vector2 Radii(int players)
    {
        float share = (float)players / fMaxPlrs;
        return new Vector2(SizeFor(share, fXOffsetMin, fXOffsetMax), SizeFor(share, fYOffsetMin, fYOffsetMax)) * SizeFor(share, fRaduisMin, fRaduisMax);
    }

    /// <summary>The direction in which a player looks: towards the one they throw to, or the one who throws to them.</summary>
    public static Direction GetPlayerDirectionFor(bool isThrowing, Actor? player)
    {
        var other = isThrowing ? NextOf(player) : PreviousOf(player);
        if (PartyRoom.FigureOf(player?.Id) is not { } here || PartyRoom.FigureOf(other?.Id) is not { } there) return Direction.LEFT;
        return there.Node.WorldPosition.X > here.Node.WorldPosition.X ? Direction.RIGHT : Direction.LEFT;
    }

    /// <summary>Returns a size that grows with the share of players, up to the maximum.</summary>
    static float SizeFor(float share, float least, float most)
    {
        // This is no interpolation: it adds a share of the whole maximum, so that the circle has its full size before all places are taken.
        float size = least + share * most;
        return Math.Clamp(size, least, most);
    }
}
