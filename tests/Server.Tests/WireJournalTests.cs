using System.Collections;
using System.Globalization;
using System.Reflection;
using Protocol;
using Protocol.Rooms;

namespace Server.Tests;

/// <summary>Records which members of the message classes are set by which keys in the rooms' messages.</summary>
public sealed class WireJournalTests
{
    /// <summary>Each adds the key to a message, with a value of another type.</summary>
    static readonly Action<KeyValues, string>[] sValues =
    [
        (said, word) => said.PutInt(word, 3),
        (said, word) => said.PutUtf(word, "IGS-3"),
        (said, word) => said.PutInts(word, [3]),
        (said, word) => said.PutTexts(word, ["IGS-3"]),
        (said, word) => said.PutBools(word, [true]),
    ];

    [Fact]
    public void Each_word_still_says_what_it_said()
    {
        Type[] types = [.. typeof(PingMessage).Assembly.GetTypes().Where(type => type is { IsClass: true, IsAbstract: false, IsGenericType: false })
            .Where(type => type.Namespace?.StartsWith(typeof(PingMessage).Namespace!, StringComparison.Ordinal) == true)
            .OrderBy(type => type.FullName, StringComparer.Ordinal)];
        string[] words = [.. types.SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Where(field => field is { IsLiteral: true } && field.FieldType == typeof(string)).Select(field => (string)field.GetRawConstantValue()!)
            .Append("x").Where(word => word.Length > 0 && !word.Contains(' ')).Distinct().Order(StringComparer.Ordinal)];
        var journal = new Journal("wire", () => []);
        foreach (Type type in types)
            if (ReaderOf(type) is { } read && words.SelectMany(word => Said(read, word)).Distinct().ToList() is { Count: > 0 } facts)
                journal.Note(type.FullName!.Replace($"{typeof(PingMessage).Namespace}.", ""), facts);
        journal.Close();
    }

    /// <summary>Returns how the members differ from those of an empty message if the message contains the key.</summary>
    static IEnumerable<string> Said(Func<KeyValues, object> read, string word)
    {
        Dictionary<string, string> silent = Told(read(new KeyValues()));
        foreach (Action<KeyValues, string> put in sValues)
        {
            var said = new KeyValues();
            put(said, word);
            string news;
            try
            {
                news = string.Join(", ", Told(read(said)).Where(fact => silent[fact.Key] != fact.Value).Select(fact => $"{fact.Key} {fact.Value}"));
            }
            catch (TargetInvocationException)
            {
                // The class expects a value of another type for this key.
                continue;
            }
            if (news.Length > 0) yield return $"{word}: {news}";
        }
    }

    static Func<KeyValues, object>? ReaderOf(Type type)
    {
        if (type.GetConstructor([typeof(KeyValues)]) is { } made) return said => made.Invoke([said]);
        if (type.GetMethod("WithSFS", [typeof(KeyValues)]) is not { } read || type.GetConstructor([]) is not { } blank) return null;
        return said => read.Invoke(blank.Invoke([]), [said])!;
    }

    static Dictionary<string, string> Told(object read) => read.GetType().GetMembers(BindingFlags.Instance | BindingFlags.Public)
        .Select(member => (member.Name, Value: member switch
        {
            FieldInfo field when field.FieldType != typeof(KeyValues) => () => field.GetValue(read),
            PropertyInfo { CanRead: true } property when property.PropertyType != typeof(KeyValues) && property.GetIndexParameters().Length == 0
                => () => property.GetValue(read),
            _ => (Func<object?>?)null,
        }))
        .Where(member => member.Value is not null).GroupBy(member => member.Name).ToDictionary(member => member.Key, member => Plain(member.First().Value!));

    static string Plain(Func<object?> value)
    {
        try
        {
            return Plain(value());
        }
        catch (TargetInvocationException)
        {
            return "?";
        }
    }

    static string Plain(object? value) => value switch
    {
        null => "nothing",
        string text => text,
        IDictionary pairs => $"[{string.Join("; ", pairs.Keys.Cast<object?>().Select(key => $"{key} {Plain(pairs[key!])}"))}]",
        IEnumerable list => $"[{string.Join("; ", list.Cast<object?>().Select(Plain))}]",
        IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
        _ => value.ToString()!,
    };
}
