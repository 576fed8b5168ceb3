namespace Client;

/// <summary>Listens to the lobby once, however often it is initialised.</summary>
public abstract class BaseGameSessionEventListener : Component
{
    bool didAddListeners;

    protected virtual void AddListeners() { }
    protected virtual void RemoveListeners() { }

    public void CheckAndAddListeners()
    {
        if (didAddListeners) return;
        AddListeners();
        didAddListeners = true;
    }

    public void CheckAndRemoveListeners()
    {
        RemoveListeners();
        didAddListeners = false;
    }
}
