/*
 * Passes both steps of a crate slot, unlocking and claiming, on to the general item service, with
 * the type Battlecase and the slot's index as extra data. It keeps no state and returns the item
 * service's responses unchanged.
 */
using Api;

namespace Client;

/// <summary>Begins to open the crate in a slot, and takes out what was in it.</summary>
public sealed class PlayerCrateService(IPlayerItemService playerItemService) : GRPCClientBase, IPlayerService
{
    /// <summary>
    /// Unlocking and claiming must send the slot under the same key, so both take it from here.
    /// </summary>
    const string kSlot = "slotIndex";

    public override string ClientId => ServiceIds.CrateId;

    public void Init(VLPlayerClient playerClient, Action<VLPlayerGame> onPlayerGameUpdate)
    {
    }

    public Task<VLAPIResponse<IEnumerable<Reward>>> ClaimGameEndCrate(string gameId, string playerId, string crateId, int slotIndex) =>
        playerItemService.ClaimItem(gameId, playerId, crateId, ClaimType.Battlecase, new Dictionary<string, object?> { [kSlot] = slotIndex });

    public Task<VLAPIResponse<VLPlayerGame>> UnlockCrateSlot(string gameId, string playerId, string crateId, int slotIndex) =>
        playerItemService.UnlockItem(gameId, playerId, crateId, UnlockType.Battlecase, new Dictionary<string, object?> { [kSlot] = slotIndex });
}
