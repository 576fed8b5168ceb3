using Api;

namespace Client;

/// <summary>Fetches and changes player records, and keeps the one of the signed-in player up to date.</summary>
public sealed class PlayerRecords(VLSDK sdk)
{
    const string CUSTOM_DATA_KEY = "cdata";

    /// <summary>Number of records that came with the replies to claims, purchases and other changes. Plain fetches don't count.</summary>
    int mChangeReplies;

    List<string>? cohorts;
    Func<IReadOnlyDictionary<string, object?>?>? _getplayerDetailsFuncForMigration;

    /// <summary>Sets the function that reads what an earlier version of the game kept on this device. The data is sent when a record is registered.</summary>
    public void MigrateFrom(Func<IReadOnlyDictionary<string, object?>?>? getPlayerDetails) => _getplayerDetailsFuncForMigration = getPlayerDetails;

    /// <summary>Fetches the record of a player, or registers one if there is none.</summary>
    public Task<VLAPIResponse<VLPlayerGame>> GetPlayerGame(string playerId, string gameId, PlayerGame? seed = null) =>
        Fetch(playerId, gameId, seed, isNew: false, customDataAsJson: "");

    /// <summary>Fetches the record of a player who has just registered or signed in, or registers one if there is none.</summary>
    public Task<VLAPIResponse<VLPlayerGame>> RestorePlayerGame(VLRegisterResponse registration, PlayerGame? seed = null) =>
        Fetch(registration.profile?.playerId ?? "", VLConstants.ClientGameId, seed, registration.didCreate, registration.CustomDataAsJson);

    /// <summary>Fetches or registers a record, and makes it the current one if it is that of the signed-in player.</summary>
    /// <param name="isNew">True to register a record without looking for one.</param>
    /// <param name="customDataAsJson">Custom data that came with the session, for a record that has none.</param>
    public async Task<VLAPIResponse<VLPlayerGame>> Fetch(string playerId, string gameId, PlayerGame? seed, bool isNew, string customDataAsJson)
    {
        if (await sdk.GetRefusal<VLPlayerGame>(withoutSession: ErrorCode.UnknownError) is { } refusal)
            return refusal;
        var response = isNew ? await Register() : await GetLatest(playerId, gameId);
        if (response.Status == ErrorCode.PlayerGetplayerforgameNotRegisteredForGame)
            response = await Register();
        if (response is not { IsSuccess: true, Response: { } record })
            return response;
        if (string.IsNullOrEmpty(record.GetCustomDataAsJson()) && customDataAsJson != "")
            record.SetCustomData(customDataAsJson);
        // Listeners expect the record of the signed-in player.
        if (gameId == VLConstants.ClientGameId && playerId == sdk.PlayerId)
            MakeCurrent(record);
        return response;

        Task<VLAPIResponse<VLPlayerGame>> Register() => RegisterPlayerGame(playerId, gameId, seed ?? FromLocalStorage(playerId));
    }

    public async Task<VLAPIResponse<VLPlayerGame>> RegisterPlayerGame(string playerId, string gameId, PlayerGame? seed = null) =>
        await sdk.GetRefusal<VLPlayerGame>(withoutSession: ErrorCode.PlayerValidatesessionSessionExpired)
        ?? await sdk.playerClient.RegisterForGame(playerId, gameId, seed);

    /// <summary>
    /// Sends a changed record. The server accepts only what players may change, and replies with the whole record, which becomes the current one.
    /// </summary>
    public async Task<VLAPIResponse<VLPlayerGame>> UpdatePlayerGame(string playerId, string gameId, VLPlayerGame record)
    {
        if (await sdk.GetRefusal<VLPlayerGame>() is { } refusal)
            return refusal;
        var response = await sdk.playerClient.UpdatePlayerGame(playerId, ((VLProtoPlayerGame)record).GetPlayerGame());
        if (gameId != VLConstants.ClientGameId)
            return response;
        if (response is { IsSuccess: true, Response: { } updated })
            OnUpdatedPlayerGame(updated);
        else if (response.Status == ErrorCode.PlayerUpdateplayerforgameNotRegisteredForGame)
            // Registers the missing record, so that the next change can succeed.
            await GetPlayerGame(playerId, gameId);
        return response;
    }

    /// <summary>
    /// Equips items by slot and sends the record. The record ignores items that the player doesn't own,
    /// except colours and the default skin. Puts the previous items back if the call fails.
    /// </summary>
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

    /// <summary>Adds mods to the record and sends it. Our server ignores them, so they are missing in the new record.</summary>
    public Task<VLAPIResponse<VLPlayerGame>> EquipMods(
        string playerId, string gameId, VLPlayerGame record, IReadOnlyDictionary<string, List<string>> modsByTarget)
    {
        var newMods = new List<ModItem>();
        foreach (var (target, mods) in modsByTarget)
        {
            foreach (var mod in mods.Where(mod => !record.IsModApplied(mod, target)))
                newMods.Add(new ModItem { ItemId = mod, AppliedTo = target });
        }
        record.PlayerInventory?.Mods.Add(newMods);
        return UpdatePlayerGame(playerId, gameId, record);
    }

    /// <summary>Fetches a player's profile. If the account is going to be deleted, also fetches the time of the deletion.</summary>
    public async Task<VLAPIResponse<VLPlayerProfile>> GetPlayer(string playerId)
    {
        if (await sdk.GetRefusal<VLPlayerProfile>() is { } refusal)
            return refusal;
        if (!sdk.IsPlayerIdCached())
            return new VLAPIResponse<VLPlayerProfile>(ErrorCode.PlayerValidatesessionInvalidToken, ErrorMessages.SESSION_INVALID);
        var response = await sdk.playerClient.GetPlayer(playerId);
        if (response is not { Status: ErrorCode.PlayerDeleterequestRegistered, Response: not null })
            return response;
        var request = await sdk.PlayerDeleteService.GetPlayerDeleteRequest(playerId);
        if (request.Response is { } deletion)
        {
            sdk.IsDeleted = deletion.isDeleted;
            sdk.DeletionTime = deletion.expiryTime;
            sdk.SupportTicketId = deletion.ticketId;
        }
        return response;
    }

    /// <summary>Called when the reply to a claim, purchase or other change contains a new record. Makes it the current one.</summary>
    public void OnUpdatedPlayerGame(VLPlayerGame record)
    {
        mChangeReplies++;
        MakeCurrent(record);
    }

    void MakeCurrent(VLPlayerGame record)
    {
        SetPlayerGame(record);
        Safely.Call(GameActionManager.SDKActions.OnPlayerGameFetched, record);
    }

    public void SetPlayerGame(VLPlayerGame record)
    {
        sdk.CurrPlayerGame = record;
        bool hasCustomData = SavePlayerGameCustomData(record);
        if (!hasCustomData)
            LoadCachedPlayerGameCustomData(record);
        UpdateCohorts(record);
    }

    /// <summary>
    /// Fetches the record. If the reply to a purchase or claim contained a record in the meantime, fetches again, since the fetched one may be older.
    /// </summary>
    async Task<VLAPIResponse<VLPlayerGame>> GetLatest(string playerId, string gameId)
    {
        while (true)
        {
            int repliesBefore = mChangeReplies;
            var response = await sdk.playerClient.GetPlayerGame(playerId, gameId);
            if (!response.IsSuccess || mChangeReplies == repliesBefore) return response;
        }
    }

    PlayerGame? FromLocalStorage(string playerId) =>
        _getplayerDetailsFuncForMigration is { } details ? VLPlayerGameBuilder.BuildPlayerGameObject(playerId, details) : null;

    /// <summary>
    /// Stores the custom data of a record, for later records that arrive without custom data. Returns false if the record has none.
    /// </summary>
    static bool SavePlayerGameCustomData(VLPlayerGame record)
    {
        if (record.CustomData is not { Count: > 0 })
            return false;
        LocalStorage.Instance.SetString(CUSTOM_DATA_KEY, record.GetCustomDataAsJson());
        return true;
    }

    /// <summary>Gives a record that has come without custom data the custom data that was received last.</summary>
    static void LoadCachedPlayerGameCustomData(VLPlayerGame record)
    {
        // Custom data that is there but empty ("{}") stays as it is.
        if (string.IsNullOrEmpty(record.GetCustomDataAsJson()) && LocalStorage.Instance.GetStringOrDefault(CUSTOM_DATA_KEY) is { Length: > 0 } kept)
            record.SetCustomData(kept);
    }

    /// <summary>Reports new cohorts and syncs the configuration files, since these may differ between cohorts.</summary>
    void UpdateCohorts(VLPlayerGame record)
    {
        if (record.Cohorts is not { } newCohorts)
            return;
        if (cohorts is not null && cohorts.SequenceEqual(newCohorts))
            return;
        cohorts = newCohorts;
        Safely.Call(() => sdk.OnCohortUpdated(newCohorts));
        sdk.SyncPlatformConfigs().Forget();
    }
}
