using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Has he a grenade to throw, in his hand or in his pocket?</summary>
public sealed class ConditionalHasGrenade : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) =>
        who.grenadePowerupSlot is { IsReady: true } || who.Actor.GetPowerUpEquippedV2() == Powerup.GRENADE;
}
