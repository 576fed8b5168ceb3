using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Does he sit in a bush?</summary>
public sealed class ConditionalIsCharacterHidden : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => who.Actor.GetPlayerHidden() is { isHidden: true };
}
