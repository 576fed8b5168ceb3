/*
 * Connects input fields and buttons to the game's local store. The Get methods go through Read,
 * which checks the key, masks secrets and puts the result into the value field. The Set methods go
 * through Write, which runs the given step and reports whether the value was taken. All results
 * end up in Tell, which adds a line to the log on the screen.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Tarsel;

namespace Client;

/// <summary>Lets developers read and change the local store. Tokens and other secrets are hidden.</summary>
public sealed partial class DemoLocalStorage : Component
{
    const string kHidden = "***";

    [Field] InputField _key = null!;
    [Field] InputField _value = null!;
    [Field] Label _log = null!;
    [Field] ScrollView _LogScroll = null!;

    /// <summary>
    /// Asks for the instance on each use, so nothing is held from before OnCreated has initialized
    /// the provider.
    /// </summary>
    static ILocalStorage Store => LocalStorage.Instance;

    protected override void OnCreated()
    {
        // If this scene was started by itself, the game hasn't opened the store yet.
        if (!UIManager.Instance.IsAlive()) LocalStorage.InitializeProvider();
        _key.Text = "";
        _value.Text = "";
        _log.Text = "";
        Tell("Ready, Using: " + Store);
    }

    public void GetInt() => Read(nameof(GetInt), key => Store.GetInt(key).ToString(CultureInfo.InvariantCulture));
    public void GetFloat() => Read(nameof(GetFloat), key => Store.GetFloat(key).ToString(CultureInfo.InvariantCulture));
    public void GetString() => Read(nameof(GetString), Store.GetStringOrDefault);

    /// <summary>
    /// Checks the key first, so that a missing key is reported and not counted as a success.
    /// </summary>
    public void DeleteKey()
    {
        if (!Store.HasKey(_key.Text))
        {
            TellNotFound();
            return;
        }
        Store.DeleteKey(_key.Text);
        Tell($"{nameof(DeleteKey)} key `{_key.Text}` success");
    }

    public void SetInt() => Write(nameof(SetInt), () =>
    {
        // Fails for text such as "1.5" and for numbers beyond the range of int, such as
        // 3000000000. The store then stays as it was.
        if (!int.TryParse(_value.Text, CultureInfo.InvariantCulture, out int number)) return false;
        Store.SetInt(_key.Text, number);
        return true;
    });

    public void SetFloat() => Write(nameof(SetFloat), () =>
    {
        // The invariant culture expects a point, as GetFloat writes it, so a value that was read
        // can be written back in any language.
        if (!float.TryParse(_value.Text, CultureInfo.InvariantCulture, out float number)) return false;
        Store.SetFloat(_key.Text, number);
        return true;
    });

    public void SetString() => Write(nameof(SetString), () =>
    {
        // The text contains a hidden secret, which would be overwritten.
        if (_value.Text.Contains(kHidden, StringComparison.Ordinal)) return false;
        Store.SetString(_key.Text, _value.Text);
        return true;
    });

    /// <summary>
    /// Empties the whole store at once, whatever the key field contains, and doesn't ask first.
    /// </summary>
    public void DeleteAll()
    {
        Store.DeleteAll();
        Tell($"{nameof(DeleteAll)} success");
    }

    public void GetSerializedData() => Tell("Serialized Data: \n" + Hide(Store.GetSerializedDataJSON()));

    void Read(string button, Func<string, string> read)
    {
        if (!Store.HasKey(_key.Text))
        {
            TellNotFound();
            return;
        }
        // A key whose name suggests a secret isn't read at all. Other values can be JSON with
        // secret entries inside, so they go through Hide.
        _value.Text = Secret().IsMatch(_key.Text) ? kHidden : Hide(read(_key.Text));
        Tell($"{button} key `{_key.Text}` value `{_value.Text}`");
    }

    /// <summary>
    /// Expects false from the step if it stored nothing. The key doesn't have to exist yet, unlike
    /// in Read.
    /// </summary>
    void Write(string button, Func<bool> write)
    {
        bool isWritten = write();
        Tell(isWritten ? $"{button} key `{_key.Text}` value `{_value.Text}`" : $"{button} can't take the value `{_value.Text}`");
    }

    void TellNotFound() => Tell($"Key `{_key.Text}` not found");

    void Tell(string message)
    {
        // Escaped because keys and values are free text, which the label could otherwise take for
        // markup.
        _log.Text += Label.Escape(string.Create(CultureInfo.InvariantCulture, $"[{DateTime.Now:HH:mm:ss}] {message}")) + "\n";
        // Fits the height of the content to the longer text. This has to come before scrolling,
        // which depends on that height.
        _LogScroll.Content.Rect!.Size = _LogScroll.Content.Rect.Size with { Y = _log.HeightFor(_log.Rect.Size.X) };
        // Scrolls down to the new message.
        _LogScroll.Place = Vector2.Zero;
    }

    /// <summary>Hides the values of all entries whose names suggest a secret.</summary>
    static string Hide(string text) => SecretEntry().Replace(text, "$1" + kHidden);

    /// <summary>
    /// Matches anywhere in a name and in any case, so "authToken" and "SESSION_ID" both count.
    /// </summary>
    [GeneratedRegex("token|secret|session", RegexOptions.IgnoreCase)]
    private static partial Regex Secret();

    /// <summary>
    /// Group 1 holds the name, the colon and an opening quote if there is one. The rest, up to a
    /// quote, comma or brace, is replaced: {"authToken":"abc","level":5} becomes
    /// {"authToken":"***","level":5}.
    /// </summary>
    [GeneratedRegex("""("[^"]*(?:token|secret|session)[^"]*"\s*:\s*"?)[^",}]+""", RegexOptions.IgnoreCase)]
    private static partial Regex SecretEntry();
}
