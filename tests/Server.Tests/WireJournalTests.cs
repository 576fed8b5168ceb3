using System.Collections;
using System.Globalization;
using System.Reflection;
using Protocol;
using Protocol.Rooms;

namespace Server.Tests;

/// <summary>Records which keys of the rooms' messages set which members of the message classes.</summary>
public sealed class WireJournalTests
{
    /// <summary>Functions that add a key to a message, each with a value of a different type. Any value will do that isn't a member's default.</summary>
    static readonly Action<KeyValues, string>[] sValues =
    [
        (message, key) => message.PutInt(key, 3),
        (message, key) => message.PutUtf(key, "IGS-3"),
        (message, key) => message.PutInts(key, [3]),
        (message, key) => message.PutTexts(key, ["IGS-3"]),
        (message, key) => message.PutBools(key, [true]),
    ];

    [Fact]
    public void Each_message_key_sets_the_recorded_members()
    {
        Type[] types = [.. typeof(PingMessage).Assembly.GetTypes()
            .Where(type => type is { IsClass: true, IsAbstract: false, IsGenericType: false })
            .Where(type => type.Namespace?.StartsWith(typeof(PingMessage).Namespace!, StringComparison.Ordinal) == true)
            .OrderBy(type => type.FullName, StringComparer.Ordinal)];
        string[] keys = [.. types.SelectMany(ConstantsOf)
            .Where(key => key.Length > 0 && !key.Contains(' ')) // a text with spaces is no key
            .Distinct()
            .Order(StringComparer.Ordinal)];
        // This journal needs no function that looks for changes, since each class below gets a list of facts.
        var journal = new Journal("wire");
        foreach (Type type in types)
        {
            if (ReaderOf(type) is not { } read) continue;
            List<string> facts = [.. keys.SelectMany(key => ChangesBy(read, key)).Distinct()];
            if (facts.Count > 0) journal.Note(type.FullName!.Replace($"{typeof(PingMessage).Namespace}.", ""), facts);
        }
        journal.Close();

        static IEnumerable<string> ConstantsOf(Type type) => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(field => field.IsLiteral && field.FieldType == typeof(string))
            .Select(field => (string)field.GetRawConstantValue()!);
    }

    /// <summary>Returns which members the key sets, for each type of value that the class accepts.</summary>
    static IEnumerable<string> ChangesBy(Func<KeyValues, object> read, string key)
    {
        Dictionary<string, string> empty = MembersOf(read(new KeyValues()));
        foreach (Action<KeyValues, string> put in sValues)
        {
            var message = new KeyValues();
            put(message, key);
            string changes;
            try
            {
                changes = string.Join(", ", MembersOf(read(message)).Where(fact => empty[fact.Key] != fact.Value).Select(fact => $"{fact.Key} {fact.Value}"));
            }
            catch (TargetInvocationException)
            {
                // Leaves out a value that makes the class throw. A value of an unexpected type usually doesn't, since it reads as missing.
                continue;
            }
            if (changes.Length > 0) yield return $"{key}: {changes}";
        }
    }

    /// <summary>Returns a function that reads a message into a new object of the class; null if the class has no constructor or method for that.</summary>
    static Func<KeyValues, object>? ReaderOf(Type type)
    {
        if (type.GetConstructor([typeof(KeyValues)]) is { } readingConstructor) return message => readingConstructor.Invoke([message]);
        if (type.GetMethod("WithSFS", [typeof(KeyValues)]) is not { } read) return null;
        if (type.GetConstructor([]) is not { } constructor) return null;
        return message => read.Invoke(constructor.Invoke([]), [message])!;
    }

    /// <summary>Returns the values of public fields and properties by their names, without those that hold a raw message.</summary>
    static Dictionary<string, string> MembersOf(object message)
    {
        Dictionary<string, string> members = [];
        foreach (MemberInfo member in message.GetType().GetMembers(BindingFlags.Instance | BindingFlags.Public))
        {
            if (members.ContainsKey(member.Name)) continue;
            if (member is FieldInfo field && field.FieldType != typeof(KeyValues))
                members[member.Name] = Plain(() => field.GetValue(message));
            if (member is PropertyInfo { CanRead: true } property && property.PropertyType != typeof(KeyValues) && property.GetIndexParameters().Length == 0)
                members[member.Name] = Plain(() => property.GetValue(message));
        }
        return members;
    }

    /// <summary>Writes a value, or a question mark if its property throws an exception.</summary>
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
