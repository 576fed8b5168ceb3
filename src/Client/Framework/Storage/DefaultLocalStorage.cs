/*
 * Stores each value in Prefs under its own key, and keeps in _INDEX which type was stored there.
 * The index is itself one text in Prefs, which Initialize parses back; call it first, since
 * GetObject, GetString, HasKey and DeleteKey rely on the index. Typed getters such as GetInt read
 * Prefs directly. The setters go through Set, which keeps the index up to date.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarsel.LocalStore.Providers;

/// <summary>Keeps the local store in the engine's preferences, with an index of its keys and their types.</summary>
public sealed partial class DefaultLocalStorage : ILocalStorage
{
    const string _INDEX_KEY = "__KEYS";

    readonly Dictionary<string, string> _INDEX = [];

    public override void Initialize()
    {
        _INDEX.Clear();
        // The text "a:int,b,c:string" yields the key "a" with type int and the key "b,c" with type
        // string.
        foreach (Match entry in Entry().Matches(Prefs.Get(_INDEX_KEY, ""))) _INDEX[entry.Groups[1].Value] = entry.Groups[2].Value;
    }

    public override int GetInt(string key) => GetInt(key, DEFAULT_INT);
    public override int GetInt(string key, int defaultValue) => Prefs.Get(key, defaultValue);
    public override long GetLong(string key) => GetLong(key, DEFAULT_INT);
    /// <summary>
    /// The type argument is needed: from the int default alone, the compiler would infer int and
    /// not long.
    /// </summary>
    public override long GetLong(string key, int defaultValue) => Prefs.Get<long>(key, defaultValue);
    public override float GetFloat(string key) => GetFloat(key, DEFAULT_FLOAT);
    public override float GetFloat(string key, float defaultValue) => Prefs.Get(key, defaultValue);
    public override double GetDouble(string key) => Prefs.Get(key, 0.0);
    /// <summary>
    /// Goes through the index, so a number is also readable as text: a float 1.5 gives "1.5" in any
    /// culture.
    /// </summary>
    public override string? GetString(string key) => GetObject(key) is { } value ? Convert.ToString(value, CultureInfo.InvariantCulture) : null;
    public override string GetString(string key, string defaultValue) => GetString(key) ?? defaultValue;

    /// <summary>
    /// The result is null both for a key without an index entry and for a stored null text; HasKey
    /// tells them apart.
    /// </summary>
    public override object? GetObject(string key) => _INDEX.GetValueOrDefault(key) switch
    {
        TYPE_INT => GetInt(key),
        TYPE_LONG => GetLong(key),
        TYPE_FLOAT => GetFloat(key),
        TYPE_DOUBLE => GetDouble(key),
        TYPE_STRING => Prefs.Get<string?>(key, absent: null),
        _ => null,
    };

    public override object GetObject(string key, object defaultValue) => GetObject(key) ?? defaultValue;

    public override void SetInt(string key, int value) => Set(key, value, TYPE_INT);
    public override void SetLong(string key, long value) => Set(key, value, TYPE_LONG);
    public override void SetString(string key, string? value) => Set(key, value, TYPE_STRING);

    // The preferences are saved as JSON, which can represent neither NaN nor infinity.
    public override void SetFloat(string key, float value)
    {
        if (float.IsFinite(value)) Set(key, value, TYPE_FLOAT);
    }

    public override void SetDouble(string key, double value)
    {
        if (double.IsFinite(value)) Set(key, value, TYPE_DOUBLE);
    }

    public override bool HasKey(string key) => _INDEX.ContainsKey(key);
    public override void Save() => Prefs.Save();
    public override void SaveIfUnsaved() => Prefs.SaveIfUnsaved();

    public override void DeleteKey(string key)
    {
        // A key that the index doesn't know is left alone, even if Prefs has a value for it.
        if (!_INDEX.Remove(key)) return;
        Prefs.Delete(key);
        SaveIndex();
    }

    public override void DeleteAll()
    {
        _INDEX.Clear();
        // This also removes the saved index, which is a preference itself, so SaveIndex isn't
        // called.
        Prefs.DeleteAll();
    }

    /// <summary>All values except those of type long and double, which <see cref="ILocalStorage.DeserializeData"/> would restore with a smaller type.</summary>
    public override Dictionary<string, object?> GetSerializedData() =>
        _INDEX.Where(entry => entry.Value is TYPE_INT or TYPE_FLOAT or TYPE_STRING).ToDictionary(entry => entry.Key, entry => GetObject(entry.Key));

    void Set<T>(string key, T value, string type)
    {
        Prefs.Set(key, value);
        // The index only changes for a new key or another type, for example when SetLong follows
        // SetInt on the same key.
        if (_INDEX.GetValueOrDefault(key) == type) return;
        _INDEX[key] = type;
        SaveIndex();
    }

    void SaveIndex() => Prefs.Set(_INDEX_KEY, string.Join(',', _INDEX.Select(entry => $"{entry.Key}:{entry.Value}")));

    /// <summary>An entry of the index. A key may contain commas and colons, so only a known type ends the entry.</summary>
    [GeneratedRegex($"(.*?):({TYPE_INT}|{TYPE_LONG}|{TYPE_FLOAT}|{TYPE_DOUBLE}|{TYPE_STRING})(?:,|$)", RegexOptions.Singleline)]
    private static partial Regex Entry();
}
