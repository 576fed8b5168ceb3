/*
 * Holds a player's record in memory and answers lookups from it. The methods go through virtual
 * properties, so a subclass that overrides a property also changes what they see. Collections may
 * be null: lookups take that as empty, and methods that add an entry create the collection first,
 * except for AddUnlocked. Equipment has two sources: lookups and changes by slot or item use
 * EquippedDict, while GetEquippedAsObjectDictionary reads PlayerInventory. ToMinInfoDictionary and
 * FromMinInfoDictionary convert between the record and a flat dictionary, in which key prefixes
 * tell the kinds of values apart.
 */
using Api;
using Protocol;

namespace VelMora.Core.Models;

/// <summary>
/// A player's record for one game: wallet, items, statistics and the game's custom data. Properties that are always null here have values in the records
/// from the backend, see <see cref="VLProtoPlayerGame"/>.
/// </summary>
public class VLPlayerGame : IPlayerItemInventory
{
    public const string WinKey = "wn";
    public const string LossKey = "ls";
    public const string TieKey = "ti";
    public const string XPKey = PlayerStatistics.EXPERIENCE;
    public const string TutorialKey = "tt";
    public const string GoldKey = "gold";
    public const string GemKey = "gem";

    const string GAME_ID = "gid";
    const string PLAYER_ID = "pid";
    /// <summary>
    /// FromMinInfoDictionary decides by these prefixes where a value goes, so they must differ from
    /// each other and must not begin GAME_ID or PLAYER_ID. For example, 50 gold in the wallet
    /// becomes "w_gold" = 50.
    /// </summary>
    const string STAT_PREFIX = "s_";
    const string WALLET_PREFIX = "w_";
    const string EQUIP_PREFIX = "e_";
    const string kAvatar = "avatar";

    /// <summary>
    /// The text from which CustomData was parsed. SetCustomData and Clone set both together, so
    /// that they match.
    /// </summary>
    protected string? CustomDataAsJson;

    public VLPlayerGame()
    {
    }

    public VLPlayerGame(string playerId, string gameId)
    {
        this.playerId = playerId;
        this.gameId = gameId;
    }

    /// <summary>Data from the backend that the client doesn't read, but only passes on to the game server.</summary>
    public PlayerGameEncrypted? playerGameEncrypted { get; protected set; }

    public virtual string gameId { get; set; } = "";
    public virtual string playerId { get; set; } = "";
    public virtual Dictionary<string, int>? Wallet { get; set; }
    public virtual Inventory? PlayerInventory { get; set; }
    public virtual Dictionary<string, object?>? avatarParts { get; set; }
    public virtual List<VLResource>? resources { get; set; }
    public virtual Dictionary<string, VLValue>? Stats { get; set; }
    public virtual List<string>? Unlocked => null;
    public virtual List<string>? OwnedItems { get; set; }
    public virtual List<ModItem>? Mods => null;
    public virtual List<PreparingItem>? PreparingItems => null;
    public virtual string? Version => null;
    public virtual string Data { get; set; } = "";
    public virtual Dictionary<string, VLValue>? CustomInfo { get; set; }
    public virtual IEnumerable<BattlecaseItem>? BattleCases { get; set; }
    public virtual List<string>? Cohorts => null;
    public virtual string CreatorCode { get; set; } = "";

    /// <summary>Equipped items by slot. In records from the backend, they come from <see cref="PlayerInventory"/>, like <see cref="EquippedItems"/>.</summary>
    public virtual Dictionary<string, object?>? EquippedDict { get; set; }
    public virtual List<EquippedItem>? EquippedItems => null;
    public Dictionary<string, object?>? CustomData { get; protected set; }
    public VLResource? AvatarResource => resources?.Find(resource => resource.name == kAvatar);

    public virtual bool IsItemOwned(string id) => OwnedItems?.Contains(id) ?? false;
    public virtual bool IsItemUnlocked(string id) => Unlocked?.Contains(id) ?? false;
    /// <summary>
    /// The query is lazy: it runs when enumerated, and again each time. The result is null, not
    /// empty, if there is no list of mods.
    /// </summary>
    public virtual IEnumerable<ModItem>? GetModsAppliedTo(string itemId) => Mods?.Where(mod => mod.AppliedTo == itemId);

    /// <summary>Whether any mod is applied to an item.</summary>
    /// <param name="id">Id of the item, not of a mod.</param>
    public bool IsModApplied(string id) => Mods?.Exists(mod => mod.AppliedTo == id) ?? false;

    public virtual bool IsModApplied(string modId, string appliedToId) =>
        Mods?.Exists(mod => mod.ItemId == modId && mod.AppliedTo == appliedToId) ?? false;

    public bool IsAddedToWallet(string id) => Wallet?.ContainsKey(id) ?? false;
    public virtual int GetWalletValue(string key) => Wallet?.GetValueOrDefault(key) ?? 0;

    public virtual void UpdateWalletValue(string key, int value)
    {
        Wallet ??= [];
        Wallet[key] = value;
    }

    public virtual VLValue? GetStatValue(string key) => Stats?.GetValueOrDefault(key);
    /// <summary>
    /// Null for a missing statistic and also for one whose value is null. GetStatValue tells the
    /// two apart, since it returns the wrapper.
    /// </summary>
    public virtual object? GetStat(string key) => GetStatValue(key)?.valueObject;

    public virtual void SetStat(string key, object? value)
    {
        Stats ??= [];
        SetIn(Stats, key, value);
    }

    public virtual VLValue? GetCustomInfoValue(string key) => CustomInfo?.GetValueOrDefault(key);
    public virtual object? GetCustomInfo(string key) => GetCustomInfoValue(key)?.valueObject;

    public virtual void SetCustomInfo(string key, object? value)
    {
        CustomInfo ??= [];
        SetIn(CustomInfo, key, value);
    }

    /// <summary>Has no lasting effect, since <see cref="Unlocked"/> is null or a copy. Nothing calls this or <see cref="RemoveUnlocked"/>.</summary>
    public virtual void AddUnlocked(string id)
    {
        if (Unlocked is { } unlocked && !unlocked.Contains(id))
            unlocked.Add(id);
    }

    public virtual void RemoveUnlocked(string id) => Unlocked?.Remove(id);

    /// <summary>
    /// Returns a new object, so changing it doesn't change what is equipped. A slot whose value
    /// isn't a string counts as empty.
    /// </summary>
    public virtual EquippedItem? GetEquippedItemWithSlot(string slot) =>
        EquippedDict?.GetValueOrDefault(slot) is string item ? new EquippedItem { Slot = slot, ItemId = item } : null;

    public virtual EquippedItem? GetEquippedItemWithId(string itemId)
    {
        // The values are typed as objects, so Equals compares the text where == would compare
        // references. Without a match, FirstOrDefault gives a default pair whose Key is null. If
        // the item is in several slots, the first one found counts.
        var slot = EquippedDict?.FirstOrDefault(worn => itemId.Equals(worn.Value)).Key;
        return slot is null ? null : new EquippedItem { Slot = slot, ItemId = itemId };
    }

    public virtual void AddOrUpdateEquippedItem(string item, string slot)
    {
        EquippedDict ??= [];
        EquippedDict[slot] = item;
    }

    public virtual void RemoveEquippedItemWithSlot(string slot) => EquippedDict?.Remove(slot);

    public virtual void RemoveEquippedItemWithId(string item)
    {
        if (EquippedDict is not { } equipped)
            return;
        // ToList finishes the search before the first removal, so the query doesn't run over a
        // dictionary that is changing. An item in two slots is removed from both.
        var slots = equipped.Where(worn => item.Equals(worn.Value)).Select(worn => worn.Key).ToList();
        foreach (var slot in slots)
            equipped.Remove(slot);
    }

    public virtual void AddResource(VLResource resource)
    {
        resources ??= [];
        // The name identifies a resource, so adding a second "avatar" updates the first and the
        // list doesn't grow.
        var known = resources.Find(other => other.name == resource.name);
        if (known is null)
        {
            resources.Add(resource);
            return;
        }
        // The known object is changed in place, so whoever holds it sees the new data. Bytes and
        // URL are both overwritten, whatever the new resource contains.
        known.SetBytesToUpload(resource.bytesToUpload);
        known.SetUrl(resource.url);
    }

    public virtual void UpdateAvatarTexture(Texture picture) => AddResource(new VLProtoResource(kAvatar, picture.ToPng(), url: ""));

    public string? GetCustomDataAsJson() => CustomDataAsJson;

    /// <summary>Sets the custom data. Ignores text that isn't a JSON object, and an empty object if there is custom data already.</summary>
    public void SetCustomData(string? json)
    {
        var data = Json.ReadObject(json);
        // Without earlier data, {} is stored. After {"a":1}, {} changes nothing, whereas {"b":2}
        // replaces the whole object and isn't merged into it.
        if (data is null || (!string.IsNullOrEmpty(CustomDataAsJson) && data.Count == 0))
            return;
        CustomDataAsJson = json;
        CustomData = data;
    }

    /// <summary>Takes over the wallet, the inventory and some other data of another record, but not its statistics.</summary>
    public virtual void Clone(VLPlayerGame other)
    {
        gameId = other.gameId;
        playerId = other.playerId;
        // In this class, the collections are assigned and not copied, so both records share them
        // afterwards: UpdateWalletValue on one also shows in the other. A null in the other record
        // is taken over as well.
        Wallet = other.Wallet;
        PlayerInventory = other.PlayerInventory;
        avatarParts = other.avatarParts;
        CustomInfo = other.CustomInfo;
        playerGameEncrypted = other.playerGameEncrypted;
        CustomDataAsJson = other.CustomDataAsJson;
        CustomData = other.CustomData;
        CreatorCode = other.CreatorCode;
    }

    public Dictionary<string, object?> GetStatAsObjectDictionary() =>
        Stats?.ToDictionary(stat => stat.Key, stat => stat.Value.valueObject) ?? [];

    public Dictionary<string, object?> GetEquippedAsObjectDictionary()
    {
        var worn = new Dictionary<string, object?>();
        // If the inventory lists a slot twice, the later item wins.
        foreach (var item in PlayerInventory?.Equipped ?? [])
            worn[item.Slot] = item.ItemId;
        return worn;
    }

    /// <summary>Short form of the record, which <see cref="FromMinInfoDictionary"/> reads.</summary>
    public Dictionary<string, object?> ToMinInfoDictionary()
    {
        var info = new Dictionary<string, object?> { [GAME_ID] = gameId, [PLAYER_ID] = playerId };
        // Stores the bare values and not their wrappers; FromMinInfoDictionary wraps them again
        // through SetStat.
        foreach (var (key, value) in Stats ?? [])
            info[STAT_PREFIX + key] = value.valueObject;
        foreach (var (key, value) in Wallet ?? [])
            info[WALLET_PREFIX + key] = value;
        // EquippedItems is null in this class, so equipment only appears for a subclass that
        // overrides the property.
        foreach (var item in EquippedItems ?? [])
            info[EQUIP_PREFIX + item.Slot] = item.ItemId;
        return info;
    }

    public static VLPlayerGame FromMinInfoDictionary(IReadOnlyDictionary<string, object?> info)
    {
        // An id that is missing or isn't a string becomes empty. The collections are created here
        // because the loop writes to them directly.
        var game = new VLPlayerGame(info.GetValueOrDefault(PLAYER_ID) as string ?? "", info.GetValueOrDefault(GAME_ID) as string ?? "")
        {
            PlayerInventory = new Inventory(),
            Wallet = [],
            Stats = [],
        };
        foreach (var (key, value) in info)
        {
            // The number may arrive as another type, such as a long from parsed JSON, hence the
            // conversion. Null becomes 0, and a number outside the range of an int throws an
            // OverflowException. "w_gold" is stored under "gold".
            if (key.StartsWith(WALLET_PREFIX, StringComparison.Ordinal))
                game.Wallet[key[WALLET_PREFIX.Length..]] = Convert.ToInt32(value, System.Globalization.CultureInfo.InvariantCulture);
            else if (key.StartsWith(EQUIP_PREFIX, StringComparison.Ordinal) && value is string item)
                game.PlayerInventory.Equipped.Add(new EquippedItem { Slot = key[EQUIP_PREFIX.Length..], ItemId = item });
            else if (key.StartsWith(STAT_PREFIX, StringComparison.Ordinal))
                game.SetStat(key[STAT_PREFIX.Length..], value);
        }
        return game;
    }

    static void SetIn(Dictionary<string, VLValue> values, string key, object? value)
    {
        // A known wrapper is updated and not replaced, so code that got it from GetStatValue or
        // GetCustomInfoValue sees the new value.
        if (values.TryGetValue(key, out var known))
            known.SetValue(value);
        else
            values[key] = new VLProtoValue(value);
    }
}
