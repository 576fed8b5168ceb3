using System.Globalization;
using Protocol;

namespace Tarsel.LocalStore.Providers;

/// <summary>Keeps the local store in a JSON file, which stays intact even if the game is killed while saving.</summary>
public class JSONLocalStorage : ILocalStorage
{
    public const string STORAGE_FOLDER_NAME = "Data";
    public const string FILE_NAME = "1eb7e9db-6d65-442d-a651-26b245a5db35";
    const string kOldFolderName = "Pumble Devil";
    const string kDamaged = ".damaged", kUnfinished = ".new";

    readonly string FOLDER_PATH = Path.Combine(Files.Data, STORAGE_FOLDER_NAME);
    readonly string OLD_FOLDER_PATH = Path.Combine(Files.Data, kOldFolderName);
    Dictionary<string, object?> DATA = [];
    bool isUnsaved;

    /// <summary>True while the file contains data that couldn't be read. It must not be overwritten, so nothing is saved until it has been renamed.</summary>
    bool hasUnreadData;

    public virtual string FILE_PATH => Path.Combine(FOLDER_PATH, FILE_NAME);

    string OLD_FILE_PATH => Path.Combine(OLD_FOLDER_PATH, FILE_NAME);

    public override void Initialize()
    {
        // Subclasses may use a file of their own, which the old folder has never contained.
        if (Path.GetFileName(FILE_PATH) == FILE_NAME) MigrateData();
        if (!File.Exists(FILE_PATH)) return;
        if (Deserialize(ReadDataFromFile()) is { } data)
        {
            DATA = data;
            return;
        }
        hasUnreadData = !TrySetAside();
    }

    public override int GetInt(string key) => GetInt(key, DEFAULT_INT);
    public override int GetInt(string key, int defaultValue) => Get(key, defaultValue, value => (int)ToLong(value));
    public override long GetLong(string key) => GetLong(key, DEFAULT_INT);
    public override long GetLong(string key, int defaultValue) => Get(key, defaultValue, ToLong);
    public override float GetFloat(string key) => GetFloat(key, DEFAULT_FLOAT);
    public override float GetFloat(string key, float defaultValue) => Get(key, defaultValue, value => Convert.ToSingle(value, CultureInfo.InvariantCulture));
    public override double GetDouble(string key) => Get(key, 0.0, value => Convert.ToDouble(value, CultureInfo.InvariantCulture));
    public override string? GetString(string key) => GetObject(key) is { } value ? Convert.ToString(value, CultureInfo.InvariantCulture) : null;
    public override string GetString(string key, string defaultValue) => GetString(key) ?? defaultValue;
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

    public override void Save() => isUnsaved = !WriteDataToFile();

    /// <summary>Tries again to save if that failed, for instance on a full disk. Until then, the values are only in memory.</summary>
    public override void SaveIfUnsaved()
    {
        if (isUnsaved) Save();
    }

    protected virtual string Serialize(Dictionary<string, object?> data) => Json.Write(data);

    /// <summary>Reads the values from the text of the file; null if it is invalid.</summary>
    protected virtual Dictionary<string, object?>? Deserialize(string? text) => text == "" ? [] : Json.ReadObject(text);

    void Set(string key, object? value)
    {
        // JSON can't represent these values. A single one would prevent the whole store from being saved from then on.
        if (value is float.NaN or float.PositiveInfinity or float.NegativeInfinity or double.NaN or double.PositiveInfinity or double.NegativeInfinity) return;
        // An unchanged value is only written again if the last attempt to save has failed.
        if (!isUnsaved && DATA.TryGetValue(key, out var old) && Equals(old, value)) return;
        DATA[key] = value;
        Save();
    }

    /// <summary>Writes a new file, which then replaces the old one in a single step.</summary>
    bool WriteDataToFile()
    {
        // By now, the file may also be gone, for example if a virus scanner has removed it.
        bool mustSetAside = hasUnreadData && File.Exists(FILE_PATH);
        if (mustSetAside && !TrySetAside()) return false;
        hasUnreadData = false;
        var unfinished = FILE_PATH + kUnfinished;
        bool isWritten = Try("saved", () =>
        {
            Directory.CreateDirectory(FOLDER_PATH);
            using (var file = OpenForOwner(unfinished))
            {
                file.Write(System.Text.Encoding.UTF8.GetBytes(Serialize(DATA)));
                file.Flush(flushToDisk: true);
            }
            File.Move(unfinished, FILE_PATH, overwrite: true);
        });
        if (!isWritten && File.Exists(unfinished)) Try("saved", () => File.Delete(unfinished));
        return isWritten;
    }

    /// <summary>Moves the file from the folder that earlier versions used, unless there is one in the new folder already.</summary>
    void MigrateData()
    {
        if (!File.Exists(OLD_FILE_PATH) || File.Exists(FILE_PATH)) return;
        Try("moved", () =>
        {
            Directory.CreateDirectory(FOLDER_PATH);
            File.Move(OLD_FILE_PATH, FILE_PATH);
        });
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
        string? text = null;
        Try("read", () => text = Files.Read(FILE_PATH));
        return text;
    }

    /// <summary>Renames a damaged file, so that its remaining data is not overwritten. Returns whether that succeeded.</summary>
    bool TrySetAside()
    {
        if (!Try("put aside", () => File.Move(FILE_PATH, FILE_PATH + kDamaged, overwrite: true))) return false;
        Log.Write($"The settings were damaged and are kept as {FILE_NAME}{kDamaged}");
        return true;
    }

    /// <summary>Runs an operation on the disk, and returns whether it succeeded. A failure is logged.</summary>
    /// <param name="action">What is done to the settings, as a participle such as "saved".</param>
    static bool Try(string action, Action onDisk)
    {
        try
        {
            onDisk();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once($"The settings could not be {action}: {error.Message}");
            return false;
        }
    }

    /// <summary>Creates a file. On Linux and macOS only its owner can read it, since the store identifies the player.</summary>
    static FileStream OpenForOwner(string path)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(path, options);
    }
}
