using Protocol.Rooms;

namespace Client;

/// <summary>Base class for the spawn points of a stage. It also has the borders that ghosts can't cross.</summary>
public abstract class RoundSpots : Component
{
    [Field] Node Ghost_Outter_Collision = null!;

    /// <summary>Spawn points by the ids of the players.</summary>
    protected readonly Dictionary<string, Vector2> dicPos = [];

    /// <summary>Position for a player without a spawn point.</summary>
    protected virtual Vector2 DefaultPosition => Node.WorldPosition;

    protected override void OnCreated() => Ghost_Outter_Collision.Active = false;

    /// <summary>Keeps the local player from leaving the stage as a ghost.</summary>
    public void EnableGhostCollision() => Ghost_Outter_Collision.Active = true;

    public virtual Vector2 GetSpawnPos(Player player)
    {
        AssignSpawnPoints();
        return dicPos.GetValueOrDefault(player.Id, DefaultPosition);
    }

    /// <summary>Assigns the spawn points of all players, unless that has been done already.</summary>
    public void AssignSpawnPoints()
    {
        if (dicPos.Count == 0) SetPlayerSpawnList();
    }

    /// <summary>Marks the local player's spawn point, on stages where it would be hard to find.</summary>
    public virtual void MarkSpawnPoint(Player me)
    {
    }

    protected abstract void SetPlayerSpawnList();
}
