using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Does he lie there and wait for help?</summary>
public sealed class ConditionalIsCharacterDown : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => who.Actor.IsDown();
}
