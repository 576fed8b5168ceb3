/*
 * Looks up the room's player by the character's id and compares their knockouts with the
 * threshold.
 */
using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Whether the player has knocked out at least <see cref="killThreshold"/> others.</summary>
public sealed class ConditionalIsKillThresholdMed : Conditional
{
    public SharedCharacter sharedCharacter = new();
    public int killThreshold;

    protected override bool Holds
    {
        get
        {
            var player = GameManager.GetInstance().GameData.State.GetActorPlayer(sharedCharacter.Value.PlayerId);
            // Missing stats count as 0, so a threshold of 0 holds and 1 fails.
            int kills = player.GetPlayerStats()?.totalKill ?? 0;
            return kills >= killThreshold;
        }
    }
}
