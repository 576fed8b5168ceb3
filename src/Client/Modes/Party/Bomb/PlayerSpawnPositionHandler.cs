using Client;
using Protocol.Rooms;

namespace PassTheBomb;

/// <summary>The circle in which the players stand; it closes up when somebody is out.</summary>
static class PlayerSpawnPositionHandler
{
    const float kMiddle = -0.7f, fXOffsetMin = 1.2f, fXOffsetMax = 2.1f, fYOffsetMin = 0.8f, fYOffsetMax = 1.1f, fRaduisMin = 1.5f, fRaduisMax = 2.6f;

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
        float share = (float)circle.Count / fMaxPlrs, angle = MathF.Tau * place / circle.Count;
        float radius = Between(share, fRaduisMin, fRaduisMax);
        return new(Between(share, fXOffsetMin, fXOffsetMax) * radius * MathF.Cos(angle),
            Between(share, fYOffsetMin, fYOffsetMax) * radius * MathF.Sin(angle) + kMiddle);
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
