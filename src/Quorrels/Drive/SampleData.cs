using System.Text.Json;
using Client;
using Engine;
using VelMora.Core;

namespace Quorrels;

/// <summary>Reads the data for a screen that is opened on its own, from <c>content/samples/SCREEN.json</c> or another file.</summary>
/// <remarks>
/// Records and enums name their type under <c>is</c>: <c>{ "map": { "is": "GameMap", "value": "MANSION" } }</c>. A callback in a record is written
/// as <c>true</c>, and does nothing.
/// </remarks>
static class SampleData
{
    /// <summary>Key of the entry that describes the match in which the screen is shown.</summary>
    internal const string kRoom = "room";

    /// <summary>Key of the rewards that the match has paid, grouped by what they were paid for.</summary>
    internal const string kPay = "pay";

    const string kPlayer = "Player", kPlayers = "List<Player>";

    /// <summary>Dictionaries with one value for each player, by the name that the samples use for the type. Their keys are names of players.</summary>
    static readonly Dictionary<string, Type> sByPlayer = new()
    {
        ["Scores"] = typeof(Dictionary<string, int>),
        ["Squads"] = typeof(Dictionary<string, string>),
    };

    /// <summary>The classic room in the data. Entries after it can refer to its players.</summary>
    static Protocol.Rooms.Game? sClassicRoom;

    internal static PopUp.Data Read(string screen, string? file)
    {
        var data = new PopUp.Data();
        sClassicRoom = null;
        file ??= ContentFiles.Find(screen, "samples");
        if (file is null) return data;
        if (!File.Exists(file)) throw new DriveException($"there is no file {file}");
        using var json = JsonDocument.Parse(File.ReadAllText(file));
        foreach (var entry in json.RootElement.EnumerateObject())
        {
            string place = $"{Path.GetFileName(file)}/{entry.Name}";
            object? value = entry.Name switch
            {
                kRoom => SampleRoom.Read(entry.Value, place),
                kPay => ReadRewards(entry.Value),
                _ => ValueOf(entry.Value, place),
            };
            sClassicRoom = value as Protocol.Rooms.Game ?? sClassicRoom;
            data.Add(entry.Name, value);
        }
        return data;
    }

    static GameEndResponse ReadRewards(JsonElement json)
    {
        var earnings = new Dictionary<string, List<Api.Reward>>();
        foreach (var part in json.EnumerateObject())
        {
            var items = part.Value.EnumerateObject();
            earnings[part.Name] = [.. items.Select(item => new Api.Reward { ItemId = item.Name, Quantity = item.Value.GetInt32() })];
        }
        return new GameEndResponse(Api.ErrorCode.Success, message: "") { earnings = earnings };
    }

    static object? ValueOf(JsonElement json, string place)
    {
        switch (json.ValueKind)
        {
            case JsonValueKind.String: return json.GetString();
            case JsonValueKind.True or JsonValueKind.False: return json.GetBoolean();
            case JsonValueKind.Number: return json.TryGetInt32(out var whole) ? (object)whole : json.GetSingle();
            case JsonValueKind.Object when json.TryGetProperty("is", out var type): return ObjectOf(json, type.GetString()!, place);
            case JsonValueKind.Array when json.EnumerateArray().All(item => item.ValueKind == JsonValueKind.String):
                return json.EnumerateArray().Select(item => item.GetString()!).ToList();
            case JsonValueKind.Null: return null;
            default: throw new DriveException($"{place} must say what it is");
        }
    }

    static object? ObjectOf(JsonElement json, string typeName, string place) => typeName switch
    {
        kPlayers => PlayersFor(place),
        kPlayer => PlayersFor(place).Find(player => player.Id == TextOf(json)),
        _ => RecordOf(json, TypeOf(typeName), place),
    };

    static List<Protocol.Rooms.Player> PlayersFor(string place) =>
        sClassicRoom?.PlayersInclGameEnd ?? throw new DriveException($"{place}: name a classic room before its players");

    static object? RecordOf(JsonElement json, Type type, string place)
    {
        // These types can't be read member by member. Most are found or created by an id or a short text.
        if (type == typeof(BattleCaseSlot)) return SlotOf(json.GetProperty("value"), place);
        if (type == typeof(GameEventEntryDetail)) return GameEventManager.GetInstance()?.GetEventDetails(TextOf(json));
        if (type == typeof(OfferPack)) return GameManager.GetInstance().GameOfferManager?.GetOfferPack(TextOf(json)) ?? default;
        if (type == typeof(QZ.Core.ISpinner)) return GameManager.GetInstance().GetSpinner(force: false);
        if (type == typeof(RejoinInfo)) return PopupCommands.CreateRejoinInfo(TextOf(json));
        if (type == typeof(PlayerProfileInfo) || type == typeof(FriendInfo)) return SamplePlayers.Read(TextOf(json), type);

        if (json.TryGetProperty("value", out var value)) return DataReader.Read(value, type, place);
        var record = Activator.CreateInstance(type, nonPublic: true)!;
        foreach (var entry in json.EnumerateObject())
        {
            if (entry.Name == "is") continue;
            var member = SettableMembers.Of(type).Find(entry.Name) ?? throw new DriveException($"{place}: {type.Name} has no {entry.Name}");
            member.Set(record, MemberValue(entry.Value, member.Type, $"{place}/{entry.Name}"));
        }
        return record;
    }

    static string TextOf(JsonElement json) => json.GetProperty("value").GetString()!;

    static object? MemberValue(JsonElement json, Type type, string place)
    {
        if (type == typeof(Action)) return (Action)(() => { });
        if (type == typeof(Action<int>)) return (Action<int>)(_ => { });
        bool namesItsType = json.ValueKind == JsonValueKind.Object && json.TryGetProperty("is", out _);
        return namesItsType ? ValueOf(json, place) : DataReader.Read(json, type, place);
    }

    /// <summary>Reads a crate slot. A number stands for one of the player's own slots, an object for a crate in a new slot.</summary>
    static IBattleCaseSlot? SlotOf(JsonElement json, string place)
    {
        if (json.ValueKind == JsonValueKind.Number) return GameManager.GetInstance().CrateManager?.GetCachedCrateSlots()[json.GetInt32()];
        return CreateSlot(DataReader.Read(json, typeof(Api.BattlecaseItem), place) as Api.BattlecaseItem ?? new());
    }

    static BattleCaseSlot CreateSlot(Api.BattlecaseItem crate)
    {
        var slot = new BattleCaseSlot(slotIndex: 0, speedUpInfoService: null);
        slot.UpdateSlot(crate, GameManager.GetInstance().CrateManager?.GetCrate(crate.ItemId));
        return slot;
    }

    static Type TypeOf(string name)
    {
        if (sByPlayer.TryGetValue(name, out var byPlayer)) return byPlayer;
        if (name.StartsWith("List<", StringComparison.Ordinal)) return typeof(List<>).MakeGenericType(TypeOf(name["List<".Length..^1]));
        var part = name.EndsWith("[]", StringComparison.Ordinal) ? name[..^2] : name;
        Type[] oneOfEachAssembly = [typeof(GameManager), typeof(Protocol.Json), typeof(App), typeof(Api.Reward)];
        var types = oneOfEachAssembly.SelectMany(known => known.Assembly.GetTypes());
        var type = types.FirstOrDefault(known => known.Name == part || known.FullName == part) ?? throw new DriveException($"there is no type {part}");
        return part == name ? type : type.MakeArrayType();
    }
}
