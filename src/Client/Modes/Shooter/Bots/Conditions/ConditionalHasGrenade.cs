using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Whether the character has a grenade, in its slot or as the power-up that it carries.</summary>
public sealed class ConditionalHasGrenade : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) =>
        who.grenadePowerupSlot is { IsReady: true } || who.Actor.GetPowerUpEquippedV2() == Powerup.GRENADE;
}
