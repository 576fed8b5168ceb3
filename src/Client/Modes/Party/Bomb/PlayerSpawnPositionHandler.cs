using Client;
using Protocol.Rooms;

namespace PassTheBomb;

/// <summary>The circle in which the players stand; it closes up when somebody is out.</summary>
static class PlayerSpawnPositionHandler
{
    const int kMost = 16;
    const float kMiddle = -0.7f, fXOffsetMin = 1.2f, fXOffsetMax = 2.1f, fYOffsetMin = 0.8f, fYOffsetMax = 1.1f, fRaduisMin = 1.5f, fRaduisMax = 2.6f;

    /// <summary>Those who are still in, the first at the right, the next ones counter-clockwise.</summary>
    public static List<Actor> Circle => [.. PartyRoom.State.Players()
        .Where(player => !player.IsEleminated() && GetPassTheBombCompData(player) is { PositionIndex: >= 0 })
        .OrderByDescending(player => GetPassTheBombCompData(player)!.PositionIndex)];

    public static PassTheBombComp? GetPassTheBombCompData(Actor? player) => player.FindOne<PassTheBombComp>(Types.PASSTHEBOMB);

    public static Actor? At(int positionIndex) => Circle.Find(player => GetPassTheBombCompData(player)!.PositionIndex == positionIndex);

    /// <summary>To whom he throws.</summary>
    public static Actor? NextOf(Actor? player) => GetPassTheBombCompData(player) is { } comp ? At(comp.NextPlayerIndex) : null;

    public static Vector2? PlaceOf(Actor player)
    {
        var circle = Circle;
        int place = circle.FindIndex(other => other.Id == player.Id);
        if (place < 0) return null;
        float share = (float)circle.Count / kMost, angle = MathF.Tau * place / circle.Count;
        float radius = Between(share, fRaduisMin, fRaduisMax);
        return new(Between(share, fXOffsetMin, fXOffsetMax) * radius * MathF.Cos(angle),
            Between(share, fYOffsetMin, fYOffsetMax) * radius * MathF.Sin(angle) + kMiddle);
    }

    static float Between(float share, float least, float most) => Math.Clamp(least + share * most, least, most);
}
