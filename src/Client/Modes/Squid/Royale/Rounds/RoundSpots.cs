using Protocol.Rooms;

namespace Client;

/// <summary>The places on a stage: where everybody begins, and how far its ghosts get.</summary>
public abstract class RoundSpots : Component
{
    [Field] Node Ghost_Outter_Collision = null!;

    /// <summary>By the ids of those who play this round.</summary>
    protected readonly Dictionary<string, Vector2> dicPos = [];

    /// <summary>Where somebody stands who has no place of his own.</summary>
    protected virtual Vector2 Elsewhere => Node.WorldPosition;

    protected override void OnCreated() => Ghost_Outter_Collision.Active = false;

    /// <summary>I am a ghost now, and shall not get lost outside.</summary>
    public void EnableGhostCollision() => Ghost_Outter_Collision.Active = true;

    public virtual Vector2 GetSpawnPos(Player player)
    {
        if (dicPos.Count == 0) SetPlayerSpawnList();
        return dicPos.GetValueOrDefault(player.Id, Elsewhere);
    }

    protected abstract void SetPlayerSpawnList();
}
