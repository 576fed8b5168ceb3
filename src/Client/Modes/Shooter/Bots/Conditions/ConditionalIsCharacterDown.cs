/*
 * Holds if the character's actor is down; a missing character fails.
 */
using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

public sealed class ConditionalIsCharacterDown : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => who.Actor.IsDown();
}
