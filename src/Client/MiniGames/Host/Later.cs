using System.Collections;

namespace QZ_MiniTasks;

/// <summary>Delayed calls. They are dropped if the node becomes inactive before.</summary>
static class Later
{
    public static Routine After(this Component component, float seconds, Action call) => component.Run(Steps(seconds, call));

    static IEnumerator Steps(float seconds, Action call)
    {
        yield return Wait.Seconds(seconds);
        call();
    }
}
