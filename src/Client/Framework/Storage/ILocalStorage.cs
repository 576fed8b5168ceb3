/*
 * Sets the contract for typed storage by key, and builds further operations on the abstract ones.
 * A bool is kept as the int 1 or 0 and a list as one joined text, so a provider only has to store
 * numbers and texts. Initialize comes before the other calls, as in LocalStorage. DeserializeData
 * writes through the setters, so a provider's own rules for storing apply there too.
 */
using System.Globalization;

namespace Tarsel;

/// <summary>Base class for the local store, which keeps small typed values from one start of the game to the next.</summary>
public abstract class ILocalStorage
{
    public const int DEFAULT_INT = 0;
    public const float DEFAULT_FLOAT = 0;
    public const string DEFAULT_STRING = "";
    /// <summary>
    /// The index of DefaultLocalStorage and the file of XMLLocalStorage contain these type names,
    /// so after renaming one, values already stored would no longer be recognised as that type.
    /// </summary>
    public const string TYPE_INT = "int";
    public const string TYPE_FLOAT = "float";
    public const string TYPE_STRING = "string";
    public const string TYPE_LONG = "long";
    public const string TYPE_DOUBLE = "double";

    /// <summary>
    /// Both joins and splits lists, so an override affects writing and reading alike. The texts in
    /// a list must not contain it.
    /// </summary>
    public virtual char SEPARATOR => ',';

    public abstract int GetInt(string key);
    public abstract int GetInt(string key, int defaultValue);
    public abstract long GetLong(string key);
    public abstract long GetLong(string key, int defaultValue);
    public abstract float GetFloat(string key);
    public abstract float GetFloat(string key, float defaultValue);
    public abstract double GetDouble(string key);
    public abstract string? GetString(string key);
    public abstract string GetString(string key, string defaultValue);

    /// <summary>Reads a list of texts; null if there is none or it is empty.</summary>
    public virtual string[]? GetStringArray(string key)
    {
        var text = GetString(key);
        // An empty array is stored as "" and therefore reads back as null.
        return string.IsNullOrEmpty(text) ? null : text.Split(SEPARATOR);
    }

    /// <summary>
    /// A missing key reads as 0 and thus as false, and so does any number except 1.
    /// </summary>
    public virtual bool GetBool(string key) => GetInt(key) == 1;
    public virtual int GetIntOrDefault(string key) => HasKey(key) ? GetInt(key) : DEFAULT_INT;
    public virtual float GetFloatOrDefault(string key) => HasKey(key) ? GetFloat(key) : DEFAULT_FLOAT;
    public virtual string GetStringOrDefault(string key) => GetString(key) ?? DEFAULT_STRING;
    public virtual bool GetBoolOrDefault(string key) => HasKey(key) && GetInt(key) == 1;

    public abstract object? GetObject(string key);
    public abstract object GetObject(string key, object defaultValue);

    public abstract void SetInt(string key, int value);
    public abstract void SetLong(string key, long value);
    public abstract void SetFloat(string key, float value);
    public abstract void SetDouble(string key, double value);
    public abstract void SetString(string key, string? value);
    public virtual void SetStringArray(string key, string[] values) => SetString(key, string.Join(SEPARATOR, values));
    public virtual void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);
    /// <summary>
    /// A missing key counts as 0, so the first call stores 1.
    /// </summary>
    public virtual void Increment(string key) => SetInt(key, GetIntOrDefault(key) + 1);
    public virtual void Decrement(string key) => SetInt(key, GetIntOrDefault(key) - 1);

    public abstract void Initialize();
    public abstract bool HasKey(string key);
    public abstract void Save();
    public abstract void SaveIfUnsaved();
    public abstract void DeleteKey(string key);
    public abstract void DeleteAll();

    /// <summary>Returns the values in a copy that the caller may change.</summary>
    public abstract Dictionary<string, object?> GetSerializedData();

    /// <summary>The values in one line, for developers.</summary>
    public string GetSerializedDataJSON() => GetSerializedDataJSON(GetSerializedData());

    public static string GetSerializedDataJSON(Dictionary<string, object?> data)
    {
        return "{ " + string.Join(", ", data.Select(Entry)) + " }";

        // Only int and float go without quotes: an int 1 under "a" gives "a":1, but a long 2 under
        // "b" gives "b":"2".
        static string Entry(KeyValuePair<string, object?> pair) => pair.Value is int or float
            ? FormattableString.Invariant($"\"{pair.Key}\":{pair.Value}")
            : FormattableString.Invariant($"\"{pair.Key}\":\"{pair.Value}\"");
    }

    /// <summary>Stores all values. Each becomes a whole number if it can be read as one, or else a fraction or a text.</summary>
    public virtual bool DeserializeData(Dictionary<string, object?> data)
    {
        foreach (var (key, value) in data)
        {
            // A null turns into an empty text here, and SetString stores it as such.
            var text = Convert.ToString(value, CultureInfo.InvariantCulture);
            // The text decides, not the value's own type: "007" becomes the int 7, "1.5" a float,
            // and "3000000000", too large for an int, a float as well. "NaN" is not finite and
            // stays a text.
            if (int.TryParse(text, CultureInfo.InvariantCulture, out int whole)) SetInt(key, whole);
            else if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float fraction) && float.IsFinite(fraction))
                SetFloat(key, fraction);
            else SetString(key, text);
        }
        return true;
    }
}
