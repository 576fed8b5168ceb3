namespace Tarsel.LocalStore.Providers;

/// <summary>Keeps the local store in an obfuscated file, so that values are not easily changed by hand. This is not encryption.</summary>
public sealed class SecuredJSONLocalStorage : JSONLocalStorage
{
    /// <summary>Key with which the file's text is obfuscated, from an environment variable. If it is empty, the file contains plain text.</summary>
    static readonly string ENCRYPTION_KEY = Environment.GetEnvironmentVariable("QUORRELS_STORE_KEY") ?? "";

    protected override string Serialize(Dictionary<string, object?> data) => XOR(ENCRYPTION_KEY, base.Serialize(data));
    protected override Dictionary<string, object?>? Deserialize(string? text) => base.Deserialize(text is null ? null : XOR(ENCRYPTION_KEY, text));

    /// <summary>Obfuscates a text, and restores it when applied again.</summary>
    public static string XOR(string key, string input) =>
        key.Length == 0 ? input : string.Concat(input.Select((letter, i) => (char)(letter ^ key[i % key.Length])));
}
