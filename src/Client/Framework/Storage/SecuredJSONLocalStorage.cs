namespace Tarsel.LocalStore.Providers;

/// <summary>The same file, scrambled so that nobody changes a value in passing. It keeps no secret from anybody who wants to know.</summary>
public sealed class SecuredJSONLocalStorage : JSONLocalStorage
{
    /// <summary>From the player's environment; without one the text stays as it is.</summary>
    static readonly string ENCRYPTION_KEY = Environment.GetEnvironmentVariable("QUORRELS_STORE_KEY") ?? "";

    protected override string Serialize(Dictionary<string, object?> data) => XOR(ENCRYPTION_KEY, base.Serialize(data));
    protected override Dictionary<string, object?>? Deserialize(string? text) => base.Deserialize(text is null ? null : XOR(ENCRYPTION_KEY, text));

    /// <summary>Done twice it gives the text back.</summary>
    public static string XOR(string key, string input) =>
        key.Length == 0 ? input : string.Concat(input.Select((letter, i) => (char)(letter ^ key[i % key.Length])));
}
