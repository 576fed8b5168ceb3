using System.Reflection;

namespace Arena;

/// <summary>Copies the value of a shared variable to a plain field or property of a task.</summary>
abstract class TreeBinding
{
    public abstract void Read(TreeTask task);

    public static TreeBinding Make(MemberInfo member, Type type, SharedVariable variable) =>
        (TreeBinding)Activator.CreateInstance(typeof(Of<>).MakeGenericType(type), member, variable)!;

    sealed class Of<T>(MemberInfo member, SharedVariable variable) : TreeBinding
    {
        readonly SharedVariable<T> mVariable = (SharedVariable<T>)variable;
        T? mRead;
        /// <summary>The value as an object. It is boxed only when it changes, which is seldom, while bots read it all the time.</summary>
        object? mPacked;

        public override void Read(TreeTask task)
        {
            var value = mVariable.Value;
            if (mPacked is null || !EqualityComparer<T>.Default.Equals(mRead, value))
            {
                mRead = value;
                mPacked = value;
            }
            if (member is FieldInfo field) field.SetValue(task, mPacked);
            else ((PropertyInfo)member).SetValue(task, mPacked);
        }
    }
}
