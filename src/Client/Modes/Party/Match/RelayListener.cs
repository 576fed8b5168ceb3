/*
 * Subscribes to relayed data while enabled and, when it decodes to an emote, shows that above the
 * named player's figure; other animation types and players without a figure are skipped.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Shows the emotes of all players above their figures.</summary>
public sealed class RelayListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<RelayDataArgs>(OnRelay);
    protected override void OnDisabled() => EventManager.RemoveEventListener<RelayDataArgs>(OnRelay);

    void OnRelay(RelayDataArgs relayData)
    {
        if (new AnimationData().WithSFS(relayData.data) is { Type: AnimationType.EMOTE } shown)
            PartyRoom.FigureOf(shown.PlayerId)?.ShowEmote($"{shown.ReactionEmojiId}");
    }
}
