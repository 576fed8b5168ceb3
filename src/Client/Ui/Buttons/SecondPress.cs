namespace Client;

/// <summary>Who presses twice at one place has meant what lay there before.</summary>
static class SecondPress
{
    /// <summary>What has just come answers only after so many seconds.</summary>
    public static async Task Ignore(Node arrived, float seconds)
    {
        var group = arrived.Get<FadeGroup>() ?? arrived.Add<FadeGroup>();
        group.Interactable = false;
        await Clock.Delay(seconds);
        group.Interactable = true;
    }
}
