namespace Client;

/// <summary>The entrance effect and the voice of a hero.</summary>
public sealed class EffectData
{
    public string heroId = "";
    public Template? storeIntroEffect;
    /// <summary>"High", "Middle" or "Low". There is a sound of every shout for each of them.</summary>
    public string voice = "Middle";
}
