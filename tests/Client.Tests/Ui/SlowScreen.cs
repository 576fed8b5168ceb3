/*
 * Serves as a controllable screen for the stack tests: its fields set the delay and the failure,
 * and Heard records the calls it receives in order.
 */
using Engine;

namespace Client.Tests;

/// <summary>A screen that can take some time to open and close, or fail to open.</summary>
public sealed class SlowScreen : PopUp
{
    [Field] float time;
    [Field] bool fails, playsOn;

    public readonly List<string> Heard = [];

    public override bool ContinuesByItself => playsOn;

    public override void OnPush(Data data)
    {
        Heard.Add("push");
        if (fails) throw new InvalidOperationException("broken on purpose");
        // Without a delay the screen reports that it has opened inside this very call; otherwise
        // the report follows after the given seconds.
        if (time > 0) Schedule(PushFinished, time);
        else PushFinished();
    }

    public override void OnPop()
    {
        Heard.Add("pop");
        if (time > 0) Schedule(PopFinished, time);
        else PopFinished();
    }

    public override void OnRefresh(Data data) => Heard.Add("refresh");
    public override void OnFocus() => Heard.Add("focus");
    public override void OnFocusLost() => Heard.Add("focus lost");
}
