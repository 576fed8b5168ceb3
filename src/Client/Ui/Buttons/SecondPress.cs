namespace Client;

/// <summary>Ignores a second press that was still meant for the previous screen.</summary>
static class SecondPress
{
    /// <summary>Makes a node that has just appeared ignore all presses for some seconds.</summary>
    public static async Task Ignore(Node arrived, float seconds)
    {
        var group = arrived.Get<FadeGroup>() ?? arrived.Add<FadeGroup>();
        group.Interactable = false;
        await Clock.Delay(seconds);
        group.Interactable = true;
    }
}
