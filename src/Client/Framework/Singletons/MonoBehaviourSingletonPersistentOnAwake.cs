namespace Client;

/// <summary>
/// Base class for a component that exists once. The first one that a scene contains stays when the scene changes; later ones are destroyed with their node.
/// </summary>
public abstract class MonoBehaviourSingletonPersistentOnAwake<T> : Component where T : Component
{
    public static T? Instance
    {
        get => field.IsAlive() ? field : null;
        private set;
    }

    protected override void OnCreated()
    {
        if (Instance != null)
        {
            Node.Destroy();
            return;
        }
        Instance = (T)(Component)this;
        Node.Lasts = true;
    }
}
