using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Whether the character hides in a bush.</summary>
public sealed class ConditionalIsCharacterHidden : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => who.Actor.GetPlayerHidden() is { isHidden: true };
}
