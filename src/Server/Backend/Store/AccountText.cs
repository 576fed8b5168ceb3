using System.Collections;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Server;

/// <summary>
/// Converts accounts to and from the text in which they are stored. A text that lacks something required is refused, so no other code has to check for that.
/// </summary>
static class AccountText
{
    static readonly JsonSerializerOptions sFullOptions = StrictOptions(), sPublicOptions = StrictOptions(KeepPublicPartOnly);

    public static string Write(Account account) => JsonSerializer.Serialize(account, sFullOptions);

    /// <summary>Reads an account; null if the text is damaged or lacks something.</summary>
    public static Account? Read(string stored) => Try(() => JsonSerializer.Deserialize<Account>(stored, sFullOptions));

    /// <summary>Reads only the part of an account that other players see; null if the text is damaged.</summary>
    public static ISeenAccount? ReadAsSeen(byte[] stored) => Try(() => JsonSerializer.Deserialize<Account>(stored, sPublicOptions));

    static Account? Try(Func<Account?> read)
    {
        try
        {
            return read();
        }
        catch (JsonException)
        {
            return null;
        }
    }

    static JsonSerializerOptions StrictOptions(params Action<JsonTypeInfo>[] modifiers)
    {
        var resolver = new DefaultJsonTypeInfoResolver { Modifiers = { RefuseEmptyEntries } };
        foreach (var modifier in modifiers)
            resolver.Modifiers.Add(modifier);
        return new() { RespectNullableAnnotations = true, TypeInfoResolver = resolver };
    }

    static void KeepPublicPartOnly(JsonTypeInfo type)
    {
        if (type.Type != typeof(GameRecord)) return;
        foreach (var part in type.Properties.ToList())
            if (typeof(ISeenRecord).GetProperty(part.Name) is null) type.Properties.Remove(part);
    }

    /// <summary>Refuses empty entries in lists and dictionaries. The JSON reader itself only checks that the lists and dictionaries exist.</summary>
    static void RefuseEmptyEntries(JsonTypeInfo type)
    {
        if (type.Kind == JsonTypeInfoKind.Enumerable) type.OnDeserialized = list => Check((IEnumerable)list);
        if (type.Kind == JsonTypeInfoKind.Dictionary) type.OnDeserialized = entries => Check(((IDictionary)entries).Values);
    }

    static void Check(IEnumerable entries)
    {
        // Numbers can't be null.
        if (entries is ICollection<int>) return;
        foreach (object? entry in entries)
            if (entry is null) throw new JsonException("There is a gap in a list.");
    }
}
