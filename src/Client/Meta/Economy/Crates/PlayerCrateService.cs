/*
 * Lists crates through its own gRPC client, which Init has to supply first, but hands claiming and
 * unlocking to the item service, so those two don't use that client.
 */
using Api;

namespace Client;

/// <summary>Calls the server to list the player's crates, to start unlocking one and to claim its contents.</summary>
public sealed class PlayerCrateService(IPlayerItemService playerItemService) : GRPCClientBase, IPlayerService
{
    /// <summary>Key of the slot's index in requests and rewards.</summary>
    public const string kSlot = "slotIndex";

    Player.PlayerClient? playerClient;

    public override string ClientId => ServiceIds.CrateId;

    /// <summary>
    /// Only the first call that yields a client counts, since ??= keeps an existing one. The update
    /// callback is ignored.
    /// </summary>
    public void Init(VLPlayerClient playerClient, Action<VLPlayerGame> onPlayerGameUpdate) => this.playerClient ??= playerClient.GetApiClient();

    public async Task<CrateFetchResponse<List<PlayerCrate>>> GetPlayerCrates(string playerId, string gameId)
    {
        // Before Init, no request is sent and the caller gets a failed status instead of an
        // exception.
        if (playerClient is null) return new(Failure<GetPlayerCrateReply>(ErrorCode.UnknownError).ResponseStatus);
        var request = new GetPlayerCrateRequest { PlayerId = playerId, GameId = gameId };
        var response = await Send(playerClient.GetPlayerCrateAsync, request, (GetPlayerCrateReply reply) => reply);
        if (response.Response is not { } list) return new(response.ResponseStatus);
        // A response without a limit lists every slot.
        int slots = list.Limit > 0 ? list.Limit : list.Crates.Count;
        // With a limit of 4 and two crates, NumSlots is 4; with a limit of 0 it is 2.
        return new(response.ResponseStatus, [.. list.Crates]) { ExpiryTime = list.ExpiryTime, NumSlots = slots };
    }

    public Task<VLAPIResponse<IEnumerable<Reward>>> ClaimGameEndCrate(string gameId, string playerId, string crateId, int slotIndex) =>
        playerItemService.ClaimItem(gameId, playerId, crateId, ClaimType.Battlecase, new Dictionary<string, object?> { [kSlot] = slotIndex });

    /// <summary>
    /// The slot's index travels under kSlot, as in ClaimGameEndCrate, but the result is a player
    /// game, not rewards.
    /// </summary>
    public Task<VLAPIResponse<VLPlayerGame>> UnlockCrateSlot(string gameId, string playerId, string crateId, int slotIndex) =>
        playerItemService.UnlockItem(gameId, playerId, crateId, UnlockType.Battlecase, new Dictionary<string, object?> { [kSlot] = slotIndex });
}
