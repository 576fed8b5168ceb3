using System.Collections;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Server;

/// <summary>The text in which the store keeps an account. Whatever is read here is whole, so nobody else has to ask what may be missing.</summary>
static class AccountText
{
    static readonly JsonSerializerOptions sWhole = Checked(), sSeen = Checked(LeaveOutWhatNobodySees);

    public static string Write(Account account) => JsonSerializer.Serialize(account, sWhole);

    /// <summary>Null for a text that is damaged or lacks something.</summary>
    public static Account? Read(string stored) => Try(() => JsonSerializer.Deserialize<Account>(stored, sWhole));

    /// <summary>The same, of what others see.</summary>
    public static ISeenAccount? ReadAsSeen(byte[] stored) => Try(() => JsonSerializer.Deserialize<Account>(stored, sSeen));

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

    static JsonSerializerOptions Checked(params Action<JsonTypeInfo>[] and) => new()
    {
        RespectNullableAnnotations = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { RefuseGaps, info => Array.ForEach(and, modify => modify(info)) } },
    };

    static void LeaveOutWhatNobodySees(JsonTypeInfo type)
    {
        if (type.Type != typeof(GameRecord)) return;
        foreach (var part in type.Properties.ToList())
            if (typeof(ISeenRecord).GetProperty(part.Name) is null) type.Properties.Remove(part);
    }

    /// <summary>Of lists the reader checks only that they are there.</summary>
    static void RefuseGaps(JsonTypeInfo type)
    {
        if (type.Kind == JsonTypeInfoKind.Enumerable) type.OnDeserialized = list => Check((IEnumerable)list);
        if (type.Kind == JsonTypeInfoKind.Dictionary) type.OnDeserialized = entries => Check(((IDictionary)entries).Values);
    }

    static void Check(IEnumerable things)
    {
        if (things is ICollection<int>) return;
        foreach (object? thing in things)
            if (thing is null) throw new JsonException("There is a gap in a list.");
    }
}
