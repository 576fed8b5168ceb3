namespace Client;

/// <summary>The big entrance of a new hero.</summary>
static class HeroWelcome
{
    /// <summary>New heroes and skins step through the paper, one after the other.</summary>
    public static void Reveal(List<string> newcomers, Action<bool>? onClosed = null) =>
        UIManager.Instance.QueuePush(ScreenId.CharacterRevealScreenId, new() { ["NewHero"] = newcomers, ["callback"] = onClosed });
}
