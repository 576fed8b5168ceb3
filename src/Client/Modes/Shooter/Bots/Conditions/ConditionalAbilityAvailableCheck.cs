using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Whether the character carries the given power-up. Also true if the room has sent no data about the character's power-ups.</summary>
public sealed class ConditionalAbilityAvailableCheck : ConditionalAboutPlayer
{
    static readonly string[] sIds = [Powerup.SHIELD, Powerup.GRENADE, Powerup.HEALTH, Powerup.SPEED, Powerup.MUSHROOM];

    public PowerupType powerupType;

    public enum PowerupType { Shield, Grenade, Health, Speed, Giant }

    protected override bool HoldsFor(PWInputController who) => who.Actor.GetPowerUp() is not { } held || held.powerUpType == sIds[(int)powerupType];
}
