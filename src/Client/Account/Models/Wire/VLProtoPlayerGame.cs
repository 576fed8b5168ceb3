/*
 * Gives game code access to a player's record while the PlayerGame message remains the source of
 * what is sent. Simple properties and the wallet methods work directly on the message. Statistics,
 * custom information and resources are wrapped on first read and cached, so their setters must
 * update both the message and the cached view. Equipment changes go to the inventory message,
 * which is created on demand. Clone switches to another record's message and drops the cached
 * values that belonged to the old one.
 */
using Api;
using Google.Protobuf.Collections;
using Protocol;

namespace VelMora.Core.Models;

/// <summary>A player's record backed by the server's protobuf message. Lists are copies, and values are converted only when needed.</summary>
public sealed class VLProtoPlayerGame : VLPlayerGame
{
    const string kColorSlot = "color";
    const string kCharacterSlot = "character";
    const string kCharacterPart = "charId";
    const string kDefaultSkin = "IGSK-12-DEFAULT";

    /// <summary>
    /// Not readonly, because Clone replaces it. Cached views wrap entries of the current message
    /// and go stale when it changes.
    /// </summary>
    PlayerGame playerGame;
    Dictionary<string, VLValue>? _stats;
    Dictionary<string, VLValue>? _customInfo;
    Dictionary<string, object?>? _avatarParts;
    List<VLResource>? _resources;
    Dictionary<string, object?>? _equippedDict;

    public VLProtoPlayerGame()
        : this(new PlayerGame())
    {
    }

    public VLProtoPlayerGame(PlayerGame playerGame, PlayerGameEncrypted? encrypted = null, string? customDataAsJson = null)
    {
        this.playerGame = playerGame;
        playerGameEncrypted = encrypted;
        CustomDataAsJson = customDataAsJson;
        CustomData = Json.ReadObject(customDataAsJson);
    }

    public override string gameId { get => playerGame.GameId; set => playerGame.GameId = value; }
    public override string playerId { get => playerGame.PlayerId; set => playerGame.PlayerId = value; }
    public override string CreatorCode { get => playerGame.CreatorCode; set => playerGame.CreatorCode = value; }
    public override string? Version => playerGame.Version;
    public override string Data => playerGameEncrypted?.Data ?? "";
    /// <summary>
    /// A new dictionary on each read, so changes to it don't reach the record; UpdateWalletValue
    /// does that.
    /// </summary>
    public override Dictionary<string, int>? Wallet => new(playerGame.Wallet);
    public override Inventory? PlayerInventory => playerGame.Inventory;
    public override List<string>? Unlocked => playerGame.Inventory?.Unlocked.ToList();
    public override List<ModItem>? Mods => playerGame.Inventory?.Mods.ToList();
    public override List<PreparingItem>? PreparingItems => playerGame.Inventory?.Preparing.ToList();
    public override List<EquippedItem>? EquippedItems => playerGame.Inventory?.Equipped.ToList();
    /// <summary>
    /// Unlike the lists above, this is the message's own collection, not a copy. It is null while
    /// the record has no inventory.
    /// </summary>
    public override IEnumerable<BattlecaseItem>? BattleCases => playerGame.Inventory?.BattleCase;
    public override List<string>? Cohorts => [.. playerGame.Cohorts];

    public override List<string>? OwnedItems
    {
        get => playerGame.Inventory?.Items.ToList();
        set
        {
            // A message field that was never set is null, so the inventory has to exist before its
            // items are replaced. Assigning null empties the list.
            playerGame.Inventory ??= new Inventory();
            playerGame.Inventory.Items.Clear();
            playerGame.Inventory.Items.Add(value ?? []);
        }
    }

    public override Dictionary<string, VLValue>? Stats
    {
        // The wrappers share the Value objects of the message, so only the dictionary is a copy.
        // Assigning Stats replaces this view alone; SetStat also writes to the message.
        get => _stats ??= View(playerGame.Stats);
        set => _stats = value;
    }

    public override Dictionary<string, VLValue>? CustomInfo
    {
        get => _customInfo ??= View(playerGame.CustomInfo);
        set => _customInfo = value;
    }

    public override List<VLResource>? resources
    {
        get => _resources ??= [.. playerGame.Resources.Select(resource => new VLProtoResource(resource))];
        set => _resources = value;
    }

    /// <summary>Equipped items by slot. Each access adds the items of the record, but keeps slots that the record no longer has.</summary>
    public override Dictionary<string, object?>? EquippedDict
    {
        get
        {
            _equippedDict ??= [];
            foreach (var item in playerGame.Inventory?.Equipped ?? [])
                _equippedDict[item.Slot] = item.ItemId;
            return _equippedDict;
        }
    }

    public override Dictionary<string, object?>? avatarParts
    {
        get
        {
            _avatarParts ??= [];
            // Refreshed on each read, so the character follows the equipped item, while other
            // parts in the dictionary stay as they were set. EquippedDict creates its dictionary
            // itself and is never null here.
            if (EquippedDict!.TryGetValue(kCharacterSlot, out var character))
                _avatarParts[kCharacterPart] = character;
            return _avatarParts;
        }
        set => _avatarParts = value;
    }

    /// <summary>
    /// A currency that the wallet doesn't list counts as 0.
    /// </summary>
    public override int GetWalletValue(string key) => playerGame.Wallet.TryGetValue(key, out var amount) ? amount : 0;
    public override void UpdateWalletValue(string key, int value) => playerGame.Wallet[key] = value;
    public override object? GetStat(string key) => playerGame.Stats.TryGetValue(key, out var value) ? Values.ToPlain(value) : null;
    public override object? GetCustomInfo(string key) => playerGame.CustomInfo.TryGetValue(key, out var value) ? Values.ToPlain(value) : null;

    /// <summary>Sets a statistic. Null leaves it as it is, whereas <see cref="SetCustomInfo"/> clears the value.</summary>
    public override void SetStat(string key, object? value)
    {
        if (value is not null)
            SetIn(playerGame.Stats, Stats!, key, value);
    }

    public override void SetCustomInfo(string key, object? value) => SetIn(playerGame.CustomInfo, CustomInfo!, key, value);

    public override EquippedItem? GetEquippedItemWithSlot(string slot) => playerGame.Inventory?.Equipped.FirstOrDefault(item => item.Slot == slot);
    public override EquippedItem? GetEquippedItemWithId(string itemId) => playerGame.Inventory?.Equipped.FirstOrDefault(item => item.ItemId == itemId);

    /// <summary>
    /// Equips an item in a slot; an empty id clears the slot. Ignores items that the player doesn't own, except colours and the default skin.
    /// </summary>
    public override void AddOrUpdateEquippedItem(string item, string slot)
    {
        // An empty id, anything in the colour slot and the default skin skip the ownership check.
        // For example, ("", "character") passes, whereas an id that isn't owned returns below
        // without a change or an error.
        bool mustBeOwned = item != "" && slot != kColorSlot && item != kDefaultSkin;
        if (mustBeOwned && !IsItemOwned(item))
            return;
        // A slot in use keeps its entry and only gets a new id. Clearing it therefore leaves an
        // entry with an empty id; RemoveEquippedItemWithSlot takes the entry out.
        if (GetEquippedItemWithSlot(slot) is { } worn)
        {
            worn.ItemId = item;
            return;
        }
        playerGame.Inventory ??= new Inventory();
        playerGame.Inventory.Equipped.Add(new EquippedItem { Slot = slot, ItemId = item });
    }

    public override void RemoveEquippedItemWithSlot(string slot)
    {
        // Finding an entry proves that the inventory exists. Remove compares by content, but an
        // equal entry has the same slot, so the first match is the one found.
        if (GetEquippedItemWithSlot(slot) is { } worn)
            playerGame.Inventory.Equipped.Remove(worn);
    }

    public override void RemoveEquippedItemWithId(string item)
    {
        if (GetEquippedItemWithId(item) is { } worn)
            playerGame.Inventory.Equipped.Remove(worn);
    }

    public override void AddResource(VLResource resource)
    {
        // Reading resources here also builds the list before the message grows. If it were first
        // built after the addition below, it would already contain the new resource, which would
        // then be listed twice.
        if (resources!.Find(other => other.name == resource.name) is { } known)
        {
            known.SetBytesToUpload(resource.bytesToUpload);
            return;
        }
        // Only a VLProtoResource can be added, as its message becomes part of the record.
        playerGame.Resources.Add(((VLProtoResource)resource).GetResource());
        resources.Add(resource);
    }

    /// <summary>Takes over the data of another record. <see cref="resources"/> that have been read before stay as they are.</summary>
    public override void Clone(VLPlayerGame other)
    {
        // Requires a message-backed record; otherwise the cast throws before anything changes. The
        // message is shared, not copied, so later edits through either record show in both.
        var source = (VLProtoPlayerGame)other;
        playerGame = source.playerGame;
        playerGameEncrypted = source.playerGameEncrypted;
        CustomDataAsJson = source.CustomDataAsJson;
        CustomData = Json.ReadObject(CustomDataAsJson);
        // Makes the next read wrap the values of the new message instead of the old one's.
        _stats = null;
        _customInfo = null;
    }

    /// <summary>Returns a copy of the message, for sending.</summary>
    public PlayerGame GetPlayerGame() => playerGame.Clone();

    static Dictionary<string, VLValue> View(MapField<string, Value> values) =>
        values.ToDictionary(entry => entry.Key, entry => (VLValue)new VLProtoValue(entry.Value));

    /// <summary>
    /// Writes a value to the message and the view together. The arguments build the view before a
    /// new key is added. With 5 stored under a key, setting 7 changes the existing Value in place;
    /// for an unknown key, an empty Value is added first and then filled.
    /// </summary>
    static void SetIn(MapField<string, Value> values, Dictionary<string, VLValue> view, string key, object? plain)
    {
        if (!values.TryGetValue(key, out var value))
        {
            value = new Value();
            values[key] = value;
        }
        // When a change couldn't be saved, the caller sets the old value again. That is null if there was none.
        if (plain is null)
            value.ClearValue();
        else
            value.Set(plain);
        view[key] = new VLProtoValue(value);
    }
}
