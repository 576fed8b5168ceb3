using Client;
using Protocol;

namespace VelMora;

/// <summary>A JSON document that the client stores on the server. It lists removed friends and blocked players.</summary>
public sealed class VLClientManagedDataManager
{
    const string _softDeletedFriendsKey = "sdf";
    const string _blockedUsersKey = "bu";

    static readonly PlayerOwned<VLClientManagedDataManager> sInstance = new(() => new VLClientManagedDataManager());

    /// <summary>Changes made before the document was loaded. They are repeated on the loaded document.</summary>
    readonly List<Action> mEarlyChanges = [];
    bool isLoaded;

    VLClientManagedDataManager()
    {
    }

    public static VLClientManagedDataManager Instance => sInstance.Value;

    public Dictionary<string, object?> ClientManagedDataObject { get; private set; } = [];
    public string ClientManagedDataAsJson => Json.Write(ClientManagedDataObject);
    public List<string>? SoftDeletedFriends => GetListOrRemoveDamaged(_softDeletedFriendsKey);
    public List<string>? BlockedUsers => GetListOrRemoveDamaged(_blockedUsersKey);

    /// <summary>Called with the document from the server; empty if there is none. Repeats the changes made before it was loaded, and saves them.</summary>
    public void SetClientManagedDataJson(string dataAsJson)
    {
        if (dataAsJson != "")
            ClientManagedDataObject = Json.ReadObject(dataAsJson) ?? [];
        isLoaded = true;
        if (mEarlyChanges.Count == 0)
            return;
        foreach (var change in mEarlyChanges.ToArray())
            change();
        mEarlyChanges.Clear();
        SaveClientManagedData();
    }

    public object? GetClientManagedDataForKey(string key) => ClientManagedDataObject.GetValueOrDefault(key);
    public void SetClientManagedData(string key, object? value) => ClientManagedDataObject[key] = value;
    public void RemoveKey(string key) => ClientManagedDataObject.Remove(key);
    public bool ContainsKey(string key) => ClientManagedDataObject.ContainsKey(key);

    public void AddToSoftDeletedFriends(string friendId, bool shouldSave) => Add(friendId, shouldSave, _softDeletedFriendsKey);
    public void RemoveFromSoftDeletedFriends(string friendId, bool shouldSave) => Remove(friendId, shouldSave, _softDeletedFriendsKey);
    public bool IsSoftDeleted(string friendId) => SoftDeletedFriends?.Contains(friendId) ?? false;

    /// <summary>Adds a player to the blocked players and to the removed friends.</summary>
    public void AddToBlockedUsers(string userId, bool shouldSave) => Add(userId, shouldSave, _blockedUsersKey, _softDeletedFriendsKey);

    /// <summary>Removes a player from the blocked players and from the removed friends.</summary>
    public void RemoveFromBlockedUsers(string userId, bool shouldSave) => Remove(userId, shouldSave, _blockedUsersKey, _softDeletedFriendsKey);
    public bool IsBlocked(string userId) => BlockedUsers?.Contains(userId) ?? false;

    /// <summary>Saves the document on the server. If it hasn't been read from there yet, it is fetched instead, so that nothing is overwritten.</summary>
    public void SaveClientManagedData()
    {
        if (isLoaded)
            VLSDKManager.Instance.UpdateClientManagedData(VLConstants.ClientGameId, VLSDKManager.PlayerId, ClientManagedDataAsJson, callback: null);
        else
            VLSDKManager.Instance.GetClientManagedData(VLConstants.ClientGameId, VLSDKManager.PlayerId, callback: null);
    }

    /// <summary>Adds an id to all of the lists, unless the first one already has it.</summary>
    void Add(string id, bool shouldSave, params string[] keys)
    {
        if (GetListOrRemoveDamaged(keys[0])?.Contains(id) == true)
            return;
        foreach (var key in keys)
        {
            var list = GetListOrRemoveDamaged(key) ?? [];
            if (!list.Contains(id))
                list.Add(id);
            SetClientManagedData(key, list);
        }
        if (!isLoaded)
            mEarlyChanges.Add(() => Add(id, shouldSave: false, keys));
        if (shouldSave)
            SaveClientManagedData();
    }

    /// <summary>Removes an id from all of the lists, if the first one has it.</summary>
    void Remove(string id, bool shouldSave, params string[] keys)
    {
        if (GetListOrRemoveDamaged(keys[0])?.Contains(id) != true)
            return;
        foreach (var key in keys)
        {
            var list = GetListOrRemoveDamaged(key) ?? [];
            list.Remove(id);
            if (list.Count > 0)
                SetClientManagedData(key, list);
            else
                RemoveKey(key);
        }
        if (!isLoaded)
            mEarlyChanges.Add(() => Remove(id, shouldSave: false, keys));
        if (shouldSave)
            SaveClientManagedData();
    }

    /// <summary>Returns the ids that are stored under a key; null if there are none. Removes the key if its list is damaged.</summary>
    List<string>? GetListOrRemoveDamaged(string key)
    {
        var value = GetClientManagedDataForKey(key);
        if (IsDamaged(value))
        {
            RemoveKey(key);
            return null;
        }
        return value switch
        {
            List<string> list => list,
            List<object?> loaded => [.. loaded.OfType<string>()],
            _ => null,
        };
    }

    /// <summary>Whether a value is a list of lists. Such a list comes from damaged data, and can't be repaired.</summary>
    static bool IsDamaged(object? value) => value is List<object?> and [List<object?>, ..];
}
