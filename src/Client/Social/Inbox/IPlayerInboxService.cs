/*
 * Leaves game and player out of its signatures, so callers deal only in messages, with the action
 * as enum or string.
 */
using Api;
using Client;

namespace VelMora.Core;

/// <summary>The signed-in player's messages.</summary>
public interface IPlayerInboxService
{
    Task<VLAPIResponse<IEnumerable<PlayerMessage>>> FetchMessages();
    Task<VLAPIResponse<bool>> PerformMessageAction(PlayerMessage message, MessageActionType actionType);
    Task<VLAPIResponse<bool>> PerformMessageAction(PlayerMessage message, string action);
}
