using System.Text.Json;
using System.Text.Json.Serialization;
using Protocol;

namespace Server;

/// <summary>The notices of the server's operator. Their file is read again whenever it has changed, so no restart is needed.</summary>
public sealed class NoticeBoard(string dataFolder)
{
    static readonly JsonSerializerOptions kFormat = new(JsonSerializerDefaults.Web)
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    readonly Lock _gate = new();
    readonly string _path = Path.Combine(dataFolder, "notices.json");
    Notices _notices = new();
    (DateTime Written, long Length) _lastFileState;

    /// <summary>The notices that are in effect. Setting them replaces the file.</summary>
    public Notices Current
    {
        get
        {
            lock (_gate)
            {
                var file = new FileInfo(_path);
                var state = file.Exists ? (file.LastWriteTimeUtc, file.Length) : default;
                if (state != _lastFileState)
                {
                    _lastFileState = state;
                    _notices = file.Exists ? Read() : new Notices();
                }
                return _notices;
            }
        }
        set
        {
            lock (_gate)
            {
                File.WriteAllText(_path + ".new", JsonSerializer.Serialize(value, kFormat));
                File.Move(_path + ".new", _path, overwrite: true);
                // The next access reads the changed file. If that fails, this value stays in effect.
                _notices = value;
            }
        }
    }

    /// <summary>Reads the notices. If the file has a mistake, the last ones stay in effect, so that a typo doesn't lift the bans.</summary>
    Notices Read()
    {
        try
        {
            var read = JsonSerializer.Deserialize<Notices>(File.ReadAllText(_path), kFormat);
            if (read is null || read.Bans.Any(ban => ban is null))
                throw new JsonException("null is no notice.");
            if (read.Update is { } update && !update.NamesVersion())
                throw new JsonException($"\"{update.MinVersion}\" is no version such as 1.2.0.");
            return read;
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            ErrorOutput.WriteLine($"{_path} is not taken over until it is mended: {error.Message}");
            return _notices;
        }
    }
}
