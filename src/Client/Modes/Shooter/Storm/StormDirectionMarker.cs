/*
 * Each late frame, places an image near the local player, turned towards the centre of the circle
 * in which the current wave ends, and hides it if the player is dead, out of lives or already
 * inside that circle.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Points from me to where the storm will not come.</summary>
public sealed class StormDirectionMarker : Component
{
    const float kAway = 2.6f, kHigh = 0.8f;

    [Field] Image Marker = null!;

    protected override void OnLateFrame()
    {
        var mine = PWGameManager.Instance?.mainPlayer;
        bool shown = StormHandler.Instance is { CurrentWave: not null } && mine.IsAlive() && mine.Character is { Condition: not CharacterCondition.Dead }
            && GameManager.GetInstance().GameData.State.MyPlayer().GetNumberOfLives() > 0;
        // May be null, but is used only where shown is true, which rules that out.
        var storm = StormHandler.Instance!;
        var way = shown ? storm.EndingCenter() - mine!.Node.WorldPosition : default;
        shown = shown && way.Length() > storm.GetEndingRadius();
        if (Marker.Node.Active != shown) Marker.Node.Active = shown;
        if (!shown) return;
        way = Vector2.Normalize(way);
        Marker.Node.WorldPosition = mine!.Node.WorldPosition + new Vector2(way.X * kAway, way.Y * kAway * 0.8f + kHigh);
        // Straight up gives 90 - 90 = 0.
        Marker.Node.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI - 90;
        Marker.Alpha = 0.7f + 0.3f * MathF.Sin(Clock.Now * 5);
    }
}
