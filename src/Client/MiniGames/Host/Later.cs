using System.Collections;

namespace QZ_MiniTasks;

/// <summary>Delays calls. A call is dropped if the component's node becomes inactive first.</summary>
static class Later
{
    public static Routine After(this Component component, float seconds, Action call) => component.Run(Steps(seconds, call));

    static IEnumerator Steps(float seconds, Action call)
    {
        yield return Wait.Seconds(seconds);
        call();
    }
}
