using Client;
using Protocol.Rooms;

namespace PassTheBomb;

/// <summary>The circle in which the players stand; it closes up when somebody is out.</summary>
static class PlayerSpawnPositionHandler
{
    const float kMiddle = -0.7f, fXOffsetMin = 1.2f, fXOffsetMax = 2.1f, fYOffsetMin = 0.8f, fYOffsetMax = 1.1f, fRaduisMin = 1.5f, fRaduisMax = 2.6f;
    const float kNameAside = 1;

    /// <summary>By even angles those at either end would stand before each other's faces: their neighbours move a little away from there.</summary>
    const float kFromEnds = 0.33f;

    static PartyRules Rules => MatchRules.Of<PartyRules>();
    public static int fMaxPlrs => Rules.Squads.Length * Rules.PerSquad;

    /// <summary>Those who are still in, the first at the right, the next ones counter-clockwise.</summary>
    public static List<Actor> mPTBPlayersAsPerIndex => [.. PartyRoom.State.Players()
        .Where(player => !player.IsEleminated() && GameManager.GetPassTheBombCompData(player) is { PositionIndex: >= 0 })
        .OrderByDescending(player => GameManager.GetPassTheBombCompData(player)!.PositionIndex)];

    public static Actor? At(int positionIndex) =>
        mPTBPlayersAsPerIndex.Find(player => GameManager.GetPassTheBombCompData(player)!.PositionIndex == positionIndex);

    /// <summary>To whom he throws.</summary>
    public static Actor? NextOf(Actor? player) => GameManager.GetPassTheBombCompData(player) is { } comp ? At(comp.NextPlayerIndex) : null;

    /// <summary>Who throws to him.</summary>
    public static Actor? Before(Actor? player) => mPTBPlayersAsPerIndex.Find(thrower => NextOf(thrower)?.Id == player?.Id);

    public static Vector2? GetPlayerSpawnPositionFor(Actor player)
    {
        var circle = mPTBPlayersAsPerIndex;
        int place = circle.FindIndex(other => other.Id == player.Id);
        if (place < 0) return null;
        float angle = MathF.Tau * place / circle.Count;
        angle += kFromEnds * MathF.Sin(angle) * MathF.Pow(MathF.Cos(angle), 3);
        return Radii(circle.Count) * new Vector2(MathF.Cos(angle), MathF.Sin(angle)) + new Vector2(0, kMiddle);
    }

    /// <summary>So far beside his feet a name can be read: at either end of the circle the next one stands close before him.</summary>
    public static float FreeBeside(Vector2 place)
    {
        float end = place.X / Radii(mPTBPlayersAsPerIndex.Count).X;
        // whoever comes next stands farther out in the upper half, and farther in below
        return kNameAside * end * MathF.Abs(end) * (place.Y > kMiddle ? -1 : 1);
    }

    static Vector2 Radii(int players)
    {
        float share = (float)players / fMaxPlrs;
        return new Vector2(Between(share, fXOffsetMin, fXOffsetMax), Between(share, fYOffsetMin, fYOffsetMax)) * Between(share, fRaduisMin, fRaduisMax);
    }

    /// <summary>He looks to whom he throws, or to who throws to him.</summary>
    public static Direction GetPlayerDirectionFor(bool isThrowing, Actor? player)
    {
        var other = isThrowing ? NextOf(player) : Before(player);
        if (PartyRoom.FigureOf(player?.Id) is not { } here || PartyRoom.FigureOf(other?.Id) is not { } there) return Direction.LEFT;
        return there.Node.WorldPosition.X > here.Node.WorldPosition.X ? Direction.RIGHT : Direction.LEFT;
    }

    static float Between(float share, float least, float most) => Math.Clamp(least + share * most, least, most);
}
