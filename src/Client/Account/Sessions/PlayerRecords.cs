using Api;

namespace Client;

/// <summary>Fetches and changes the player's record, and keeps the one that the whole game reads.</summary>
public sealed class PlayerRecords(VLSDK sdk)
{
    const string CUSTOM_DATA_KEY = "cdata";

    /// <summary>How often a claim, a purchase or the like has brought a record; mere fetches do not count.</summary>
    int mChanges;

    List<string>? cohorts;
    Func<IReadOnlyDictionary<string, object?>?>? _getplayerDetailsFuncForMigration;

    /// <summary>A new player's record begins with what an earlier game kept of him on this device.</summary>
    public void MigrateFrom(Func<IReadOnlyDictionary<string, object?>?>? getPlayerDetails) => _getplayerDetailsFuncForMigration = getPlayerDetails;

    /// <summary>A player without a record gets one.</summary>
    public Task<VLAPIResponse<VLPlayerGame>> GetPlayerGame(string playerId, string gameId, PlayerGame? seed = null) =>
        Fetch(playerId, gameId, seed, isNew: false, customDataAsJson: "");

    /// <summary>The record that belongs to a registration.</summary>
    public Task<VLAPIResponse<VLPlayerGame>> RestorePlayerGame(VLRegisterResponse registration, PlayerGame? seed = null) =>
        Fetch(registration.profile?.playerId ?? "", VLConstants.ClientGameId, seed, registration.didCreate, registration.CustomDataAsJson);

    /// <summary>Custom data that came with the session joins a record that has none.</summary>
    public async Task<VLAPIResponse<VLPlayerGame>> Fetch(string playerId, string gameId, PlayerGame? seed, bool isNew, string customDataAsJson)
    {
        if (await sdk.Refuse<VLPlayerGame>(ErrorCode.UnknownError) is { } refusal)
            return refusal;
        var response = isNew ? await Register() : await GetLatest(playerId, gameId);
        if (response.Status == ErrorCode.PlayerGetplayerforgameNotRegisteredForGame)
            response = await Register();
        if (response is not { IsSuccess: true, Response: { } record })
            return response;
        if (string.IsNullOrEmpty(record.GetCustomDataAsJson()) && customDataAsJson != "")
            record.SetCustomData(customDataAsJson);
        // Whoever listens takes the record for the player's own.
        if (gameId == VLConstants.ClientGameId && playerId == sdk.PlayerId)
            Take(record);
        return response;

        Task<VLAPIResponse<VLPlayerGame>> Register() => RegisterPlayerGame(playerId, gameId, seed ?? FromLocalStorage(playerId));
    }

    public async Task<VLAPIResponse<VLPlayerGame>> RegisterPlayerGame(string playerId, string gameId, PlayerGame? seed = null) =>
        await sdk.Refuse<VLPlayerGame>(ErrorCode.PlayerValidatesessionSessionExpired) ?? await sdk.playerClient.RegisterForGame(playerId, gameId, seed);

    /// <summary>The server takes over what a player may change and answers with the whole record.</summary>
    public async Task<VLAPIResponse<VLPlayerGame>> UpdatePlayerGame(string playerId, string gameId, VLPlayerGame record)
    {
        if (await sdk.Refuse<VLPlayerGame>() is { } refusal)
            return refusal;
        var response = await sdk.playerClient.UpdatePlayerGame(playerId, ((VLProtoPlayerGame)record).GetPlayerGame());
        if (gameId != VLConstants.ClientGameId)
            return response;
        if (response is { IsSuccess: true, Response: { } updated })
            OnUpdatedPlayerGame(updated);
        else if (response.Status == ErrorCode.PlayerUpdateplayerforgameNotRegisteredForGame)
            await GetPlayerGame(playerId, gameId);
        return response;
    }

    /// <summary>What is not owned is left out, colours and the default skin aside. A refusal puts the old things back.</summary>
    public async Task<VLAPIResponse<VLPlayerGame>> EquipWithItems(
        string playerId, string gameId, VLPlayerGame record, IReadOnlyDictionary<string, string> itemsBySlot)
    {
        var worn = itemsBySlot.Keys.ToDictionary(slot => slot, slot => record.GetEquippedItemWithSlot(slot)?.ItemId);
        foreach (var (slot, item) in itemsBySlot)
            record.AddOrUpdateEquippedItem(item, slot);
        var response = await UpdatePlayerGame(playerId, gameId, record);
        if (response.IsSuccess)
            return response;
        foreach (var (slot, item) in worn)
        {
            if (item is null)
                record.RemoveEquippedItemWithSlot(slot);
            else
                record.AddOrUpdateEquippedItem(item, slot);
        }
        return response;
    }

    /// <summary>Applies items to others, for good; the server decides what comes of it.</summary>
    public Task<VLAPIResponse<VLPlayerGame>> EquipMods(
        string playerId, string gameId, VLPlayerGame record, IReadOnlyDictionary<string, List<string>> modsByTarget)
    {
        var fresh = modsByTarget.SelectMany(entry => entry.Value.Select(mod => new ModItem { ItemId = mod, AppliedTo = entry.Key }));
        record.PlayerInventory?.Mods.Add(fresh.Where(mod => !record.IsModApplied(mod.ItemId, mod.AppliedTo)).ToList());
        return UpdatePlayerGame(playerId, gameId, record);
    }

    /// <summary>An account that is to be deleted says so with its profile.</summary>
    public async Task<VLAPIResponse<VLPlayerProfile>> GetPlayer(string playerId)
    {
        if (await sdk.Refuse<VLPlayerProfile>() is { } refusal)
            return refusal;
        if (!sdk.IsPlayerIdCached())
            return new VLAPIResponse<VLPlayerProfile>(ErrorCode.PlayerValidatesessionInvalidToken, ErrorMessages.SESSION_INVALID);
        var response = await sdk.playerClient.GetPlayer(playerId);
        if (response is { Status: ErrorCode.PlayerDeleterequestRegistered, Response: not null }
            && await sdk.PlayerDeleteService.GetPlayerDeleteRequest(playerId) is { Response: { } deletion })
            (sdk.IsDeleted, sdk.DeletionTime, sdk.SupportTicketId) = deletion;
        return response;
    }

    /// <summary>A reply brought a new record.</summary>
    public void OnUpdatedPlayerGame(VLPlayerGame record)
    {
        mChanges++;
        Take(record);
    }

    void Take(VLPlayerGame record)
    {
        SetPlayerGame(record);
        Safely.Call(GameActionManager.SDKActions.OnPlayerGameFetched, record);
    }

    public void SetPlayerGame(VLPlayerGame record)
    {
        sdk.CurrPlayerGame = record;
        if (!SavePlayerGameCustomData(record))
            LoadCachedPlayerGameCustomData(record);
        UpdateCohorts(record);
    }

    /// <summary>An answer that was overtaken by a purchase or a claim may be from before it, and would take it back.</summary>
    async Task<VLAPIResponse<VLPlayerGame>> GetLatest(string playerId, string gameId)
    {
        while (true)
        {
            int known = mChanges;
            var response = await sdk.playerClient.GetPlayerGame(playerId, gameId);
            if (!response.IsSuccess || mChanges == known) return response;
        }
    }

    PlayerGame? FromLocalStorage(string playerId) =>
        _getplayerDetailsFuncForMigration is { } details ? VLPlayerGameBuilder.BuildPlayerGameObject(playerId, details) : null;

    static bool SavePlayerGameCustomData(VLPlayerGame record)
    {
        if (record.CustomData is not { Count: > 0 })
            return false;
        LocalStorage.Instance.SetString(CUSTOM_DATA_KEY, record.GetCustomDataAsJson());
        return true;
    }

    // Most replies bring no custom data; the last known then stays with the record.
    static void LoadCachedPlayerGameCustomData(VLPlayerGame record)
    {
        if (string.IsNullOrEmpty(record.GetCustomDataAsJson()) && LocalStorage.Instance.GetStringOrDefault(CUSTOM_DATA_KEY) is { Length: > 0 } kept)
            record.SetCustomData(kept);
    }

    /// <summary>Players of other cohorts may get other settings.</summary>
    void UpdateCohorts(VLPlayerGame record)
    {
        if (record.Cohorts is not { } now || cohorts is not null && cohorts.SequenceEqual(now))
            return;
        cohorts = now;
        Safely.Call(() => sdk.OnCohortUpdated(now));
        sdk.SyncPlatformConfigs().Forget();
    }
}
