using System.Linq.Expressions;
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
        readonly Action<TreeTask, T> mSet = Setter(member);

        public override void Read(TreeTask task) => mSet(task, mVariable.Value);

        static Action<TreeTask, T> Setter(MemberInfo member)
        {
            var (task, value) = (Expression.Parameter(typeof(TreeTask)), Expression.Parameter(typeof(T)));
            var place = Expression.MakeMemberAccess(Expression.Convert(task, member.DeclaringType!), member);
            return Expression.Lambda<Action<TreeTask, T>>(Expression.Assign(place, value), task, value).Compile();
        }
    }
}
