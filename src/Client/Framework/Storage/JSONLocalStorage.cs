using System.Globalization;
using Protocol;

namespace Tarsel.LocalStore.Providers;

/// <summary>Keeps the store as one JSON file, which is whole whatever moment the game is killed at.</summary>
public class JSONLocalStorage : ILocalStorage
{
    public const string STORAGE_FOLDER_NAME = "Data";
    public const string FILE_NAME = "1eb7e9db-6d65-442d-a651-26b245a5db35";
    const string kDamaged = ".damaged", kUnfinished = ".new";

    readonly string FOLDER_PATH = Path.Combine(Files.Data, STORAGE_FOLDER_NAME);
    Dictionary<string, object?> DATA = [];

    public string FILE_PATH => Path.Combine(FOLDER_PATH, FILE_NAME);

    public override void Initialize()
    {
        var text = ReadDataFromFile();
        if (string.IsNullOrEmpty(text)) return;
        if (Json.ReadObject(text) is { } data) DATA = data;
        else SetAside();
    }

    public override int GetInt(string key) => GetInt(key, DEFAULT_INT);
    public override int GetInt(string key, int defaultValue) => Get(key, defaultValue, value => (int)ToLong(value));
    public override long GetLong(string key) => GetLong(key, DEFAULT_INT);
    public override long GetLong(string key, int defaultValue) => Get(key, defaultValue, ToLong);
    public override float GetFloat(string key) => GetFloat(key, DEFAULT_FLOAT);
    public override float GetFloat(string key, float defaultValue) => Get(key, defaultValue, value => Convert.ToSingle(value, CultureInfo.InvariantCulture));
    public override double GetDouble(string key) => Get(key, 0.0, value => Convert.ToDouble(value, CultureInfo.InvariantCulture));
    public override string? GetString(string key) => Convert.ToString(GetObject(key), CultureInfo.InvariantCulture);
    public override string GetString(string key, string defaultValue) => GetObject(key) == null ? defaultValue : GetString(key)!;
    public override object? GetObject(string key) => DATA.GetValueOrDefault(key);
    public override object GetObject(string key, object defaultValue) => GetObject(key) ?? defaultValue;

    public override void SetInt(string key, int value) => Set(key, value);
    public override void SetLong(string key, long value) => Set(key, value);
    public override void SetFloat(string key, float value) => Set(key, value);
    public override void SetDouble(string key, double value) => Set(key, value);
    public override void SetString(string key, string? value) => Set(key, value);

    public override bool HasKey(string key) => DATA.ContainsKey(key);

    public override void DeleteKey(string key)
    {
        if (DATA.Remove(key)) Save();
    }

    public override void DeleteAll()
    {
        DATA.Clear();
        Save();
    }

    public override Dictionary<string, object?> GetSerializedData() => new(DATA);

    /// <summary>Writes a new file beside the old one and then puts it in its place in one step.</summary>
    public override void Save()
    {
        try
        {
            Directory.CreateDirectory(FOLDER_PATH);
            var unfinished = FILE_PATH + kUnfinished;
            using (var file = OpenForOwner(unfinished))
            {
                file.Write(System.Text.Encoding.UTF8.GetBytes(Json.Write(DATA)));
                file.Flush(flushToDisk: true);
            }
            File.Move(unfinished, FILE_PATH, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Write($"The settings could not be saved: {error.Message}");
        }
    }

    void Set(string key, object? value)
    {
        DATA[key] = value;
        Save();
    }

    T Get<T>(string key, T absent, Func<object, T> convert)
    {
        if (GetObject(key) is not { } value) return absent;
        try { return convert(value); }
        catch (Exception error) when (error is FormatException or OverflowException or InvalidCastException) { return absent; }
    }

    // A number stored as text may have a fraction.
    static long ToLong(object value) => value is string text
        ? (long)double.Parse(text, CultureInfo.InvariantCulture)
        : Convert.ToInt64(value, CultureInfo.InvariantCulture);

    string? ReadDataFromFile()
    {
        try
        {
            return File.Exists(FILE_PATH) ? File.ReadAllText(FILE_PATH) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Write($"The settings could not be read: {error.Message}");
            return null;
        }
    }

    /// <summary>Whatever a damaged file still holds must not be written over.</summary>
    void SetAside()
    {
        Log.Write($"The settings were damaged and are kept as {FILE_NAME}{kDamaged}");
        try { File.Move(FILE_PATH, FILE_PATH + kDamaged, overwrite: true); }
        catch (IOException error) { Log.Write(error.Message); }
    }

    /// <summary>The store holds the player's session, so nobody else on the machine may read it.</summary>
    static FileStream OpenForOwner(string path)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(path, options);
    }
}
