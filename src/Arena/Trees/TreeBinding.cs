using System.Reflection;

namespace Arena;

/// <summary>Keeps a plain member of a task at the value of a shared variable.</summary>
abstract class TreeBinding
{
    public abstract void Read(TreeTask task);

    public static TreeBinding Make(MemberInfo member, Type type, SharedVariable variable) =>
        (TreeBinding)Activator.CreateInstance(typeof(Of<>).MakeGenericType(type), member, variable)!;

    sealed class Of<T>(MemberInfo member, SharedVariable variable) : TreeBinding
    {
        readonly SharedVariable<T> mVariable = (SharedVariable<T>)variable;
        T? mRead;
        /// <summary>Bots read all the time and the value seldom changes, so it is packed only then.</summary>
        object? mPacked;

        public override void Read(TreeTask task)
        {
            if (mPacked is null || !EqualityComparer<T>.Default.Equals(mRead, mVariable.Value)) mPacked = mRead = mVariable.Value;
            if (member is FieldInfo field) field.SetValue(task, mPacked);
            else ((PropertyInfo)member).SetValue(task, mPacked);
        }
    }
}
