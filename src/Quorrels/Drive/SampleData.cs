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
            case JsonValueKind.Object when json.TryGetProperty("is", out var wanted) && wanted.GetString() is kPlayer or kPlayers:
                var all = sClassicRoom?.PlayersInclGameEnd ?? throw new DriveException($"{place}: name a classic room before its players");
                return wanted.GetString() == kPlayers ? all : all.Find(one => one.Id == json.GetProperty("value").GetString());
            case JsonValueKind.Object when json.TryGetProperty("is", out var name): return RecordOf(json, TypeOf(name.GetString()!), place);
            case JsonValueKind.Array when json.EnumerateArray().All(item => item.ValueKind == JsonValueKind.String):
                return json.EnumerateArray().Select(item => item.GetString()!).ToList();
            case JsonValueKind.Null: return null;
            default: throw new DriveException($"{place} must say what it is");
        }
    }

    static object? RecordOf(JsonElement json, Type type, string place)
    {
        // A number stands for one of the player's own slots, an object for a crate in a new slot.
        if (type == typeof(BattleCaseSlot) && json.GetProperty("value") is { ValueKind: JsonValueKind.Number } own)
            return GameManager.GetInstance().CrateManager?.GetCachedCrateSlots()[own.GetInt32()];
        if (type == typeof(BattleCaseSlot))
            return CreateSlot(DataReader.Read(json.GetProperty("value"), typeof(Api.BattlecaseItem), place) as Api.BattlecaseItem ?? new());
        if (type == typeof(GameEventEntryDetail)) return GameEventManager.GetInstance()?.GetEventDetails(json.GetProperty("value").GetString()!);
        if (type == typeof(OfferPack)) return GameManager.GetInstance().GameOfferManager?.GetOfferPack(json.GetProperty("value").GetString()!) ?? default;
        if (type == typeof(QZ.Core.ISpinner)) return GameManager.GetInstance().GetSpinner(force: false);
        if (type == typeof(RejoinInfo)) return PopupCommands.CreateRejoinInfo(json.GetProperty("value").GetString()!);
        if (type == typeof(PlayerProfileInfo) || type == typeof(FriendInfo)) return SamplePlayers.Read(json.GetProperty("value").GetString()!, type);
        if (json.TryGetProperty("value", out var value)) return DataReader.Read(value, type, place);
        var record = Activator.CreateInstance(type, nonPublic: true)!;
        foreach (var entry in json.EnumerateObject())
        {
            if (entry.Name == "is") continue;
            var member = SettableMembers.Of(type).Find(entry.Name) ?? throw new DriveException($"{place}: {type.Name} has no {entry.Name}");
            if (member.Type == typeof(Action)) member.Set(record, (Action)(() => { }));
            else if (member.Type == typeof(Action<int>)) member.Set(record, (Action<int>)(_ => { }));
            else if (entry.Value is { ValueKind: JsonValueKind.Object } inner && inner.TryGetProperty("is", out _))
                member.Set(record, ValueOf(inner, $"{place}/{entry.Name}"));
            else member.Set(record, DataReader.Read(entry.Value, member.Type, $"{place}/{entry.Name}"));
        }
        return record;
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
