using Protocol.Rooms;

namespace Client;

/// <summary>The places on a stage: where everybody begins, and how far its ghosts get.</summary>
public abstract class RoundSpots : Component
{
    [Field] Node Ghost_Outter_Collision = null!;

    protected override void OnCreated() => Ghost_Outter_Collision.Active = false;

    /// <summary>I am a ghost now, and shall not get lost outside.</summary>
    public void EnableGhostCollision() => Ghost_Outter_Collision.Active = true;

    public abstract Vector2 GetSpawnPos(Player player);
}
