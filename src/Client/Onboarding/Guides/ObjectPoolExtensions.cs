/*
 * Lets callers write template.Spawn() or node.Recycle() instead of naming the pool class. Each
 * method forwards to the static ObjectPool, which holds all the state, so both styles work on the
 * same pools and can be mixed.
 */
namespace VelMora.Core;

/// <summary>Offers the methods of <see cref="ObjectPool"/> on templates, nodes and components.</summary>
public static class ObjectPoolExtensions
{
    extension(Template template)
    {
        // Size 0 only registers the template. If it has a pool already, the size is ignored and no
        // copies are added.
        public void CreatePool(int initialSize = 0) => ObjectPool.CreatePool(template, initialSize);

        /// <inheritdoc cref="ObjectPool.Spawn(Template, Node?, Vector2, float)"/>
        public Node Spawn(Node? parent = null, Vector2 position = default, float angle = 0) => ObjectPool.Spawn(template, parent, position, angle);

        /// <summary>Spawns a copy, and returns one of its components.</summary>
        public T Spawn<T>(Node? parent = null, Vector2 position = default, float angle = 0) where T : Component =>
            ObjectPool.Spawn(template, parent, position, angle).Get<T>()!;

        public void RecycleAll() => ObjectPool.RecycleAll(template);
        public int CountPooled() => ObjectPool.CountPooled(template);
        public int CountSpawned() => ObjectPool.CountSpawned(template);
        public List<Node> GetPooled(List<Node>? list = null, bool append = false) => ObjectPool.GetPooled(template, list, append);
        public List<Node> GetSpawned(List<Node>? list = null, bool append = false) => ObjectPool.GetSpawned(template, list, append);
        // The "!" checks nothing at run time, so the template must carry a T.
        public List<T> GetPooled<T>() where T : Component => [.. ObjectPool.GetPooled(template).Select(copy => copy.Get<T>()!)];
        public List<T> GetSpawned<T>() where T : Component => [.. ObjectPool.GetSpawned(template).Select(copy => copy.Get<T>()!)];
        // Destroys idle copies only. Spawned ones stay in use and can still be recycled, because
        // the emptied pool remains registered.
        public void DestroyPooled() => ObjectPool.DestroyPooled(template);
        public void DestroyAll() => ObjectPool.DestroyAll(template);
    }

    extension(Node copy)
    {
        // A node that the pool didn't spawn is destroyed, not kept.
        public void Recycle() => ObjectPool.Recycle(copy);
        public bool IsSpawned() => ObjectPool.IsSpawned(copy);
    }

    extension(Component component)
    {
        // Acts on the component's whole node.
        public void Recycle() => ObjectPool.Recycle(component.Node);
        public bool IsSpawned() => ObjectPool.IsSpawned(component.Node);
    }
}
