using Protocol.Rooms;
using QZ.Core.Maps;

namespace Client;

/// <summary>Shows the decorated room of a player or an event in place of the map's lobby, and updates it when the owner changes the decoration.</summary>
public sealed class DecoratedLobby : Component
{
    const string kDefaultEventLobby = "CustomMap/event_lobby";

    public static OnInteractableItemDel? OnInteractableItemEnter, OnInteractableItemExit;

    [Field] CustomMapLoader m_customMapLoader = null!;

    VLPlayerGame? playerGame;

    public Node Room => m_customMapLoader.Node;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;
    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    public static bool ShouldLoadCustomLobbyForGameEvent() => Game.IsGameEvent() && MatchTraits.Current.HasEventLobby;

    public static VLPlayerGame? RecordOf(Player player) => player.IsMe ? VLSDKManager.CurrentPlayerGame : player.PlayerGame?.ToSGPlayerGame(player.Id);

    /// <summary>Loads the room of this record, or the event's room if there is no record.</summary>
    public void LoadCustomizedLobby(VLPlayerGame? record, Action<bool> done)
    {
        if (record != null) LoadCustomLobby(record, done);
        else LoadGameEventCustomLobby(done);
    }

    void LoadCustomLobby(VLPlayerGame record, Action<bool> done)
    {
        playerGame = record;
        Room.Active = true;
        m_customMapLoader.Setup(playerGame);
        LoadCustomLobbyAssets(m_customMapLoader.GetEquippedItemDictionary(record), isLoaded =>
        {
            if (isLoaded) m_customMapLoader.LoadMap();
            done(isLoaded);
        });
    }

    /// <summary>Loads the room with the event's own decoration, or else with the one that all events share.</summary>
    void LoadGameEventCustomLobby(Action<bool> done)
    {
        string? own = RoomEntry.Event?.eventCustomData?.LobbyAsJsonStr;
        var record = new VLPlayerGame(playerId: "", VLConstants.ClientGameId);
        record.SetCustomInfo(CustomMapManager.kLobbyKey, own ?? Util.ReadTextFromFileOrResource(kDefaultEventLobby));
        LoadCustomLobby(record, done);
    }

    public void RefreshCustomLobby(VLPlayerGame record)
    {
        LoadCustomLobbyAssets(m_customMapLoader.GetEquippedItemDictionary(record), ShowIfCurrent);

        void ShowIfCurrent(bool isLoaded)
        {
            // The owner may have left in the meantime, so that another room is shown now.
            if (!isLoaded || record.playerId != playerGame?.playerId) return;
            playerGame = record;
            m_customMapLoader.RefreshLobby(record);
        }
    }

    void LoadCustomLobbyAssets(Dictionary<string, string>? equippedDictionary, Action<bool> onLoadComplete)
    {
        if (equippedDictionary is null)
        {
            onLoadComplete(false);
            return;
        }
        List<string> keys = [.. equippedDictionary.Values.SelectMany(id => LobbyPropManager.Instance.GetLobbyPropInfoFor(id)?.GetDownloadableKeys() ?? [])];
        if (keys.Count == 0) onLoadComplete(true);
        else AssetDLCManager.DownloadAssetListSequentially(keys, onAssetChange: null, onProgressComplete: null, OnDownloaded).Forget();

        void OnDownloaded(AssetDownloadStatus status)
        {
            if (this.IsAlive()) onLoadComplete(status == AssetDownloadStatus.SUCCESS);
        }
    }

    void ListenToEvents(string eventName, CoreEvent? gameEvent)
    {
        if (gameEvent is not PlayerProfileUpdatedEvent changed || !Room.Active || changed.Id != playerGame?.playerId) return;
        var owner = Game.GameData.GetPlayerById(changed.Id);
        // The local player's own room is redrawn as soon as it changes.
        if (owner is null || owner.IsMe) return;
        if (RecordOf(owner) is { } record) RefreshCustomLobby(record);
    }
}
