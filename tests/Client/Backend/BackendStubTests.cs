using Vexo.Backend;
using Vexo.Backend.Authenticator;
using Vexo.Backend.UserBackend;
using Vexo.Backend.UserBackend.Stubs;

namespace Quillfen.Tallyvale.Tests;

public sealed class BackendStubTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly NetworkStub network = new() { delay = 0 };
    readonly BackendStub backend = new()
    {
        Students = [new() { user = new("mia", "Mia") }, new() { user = new("noah", "Noah") }],
        Teachers = [new() { user = new("tilda", "Tilda", "Fern", null) }],
        Groups = [new() { id = "bees", code = "B", teachers = ["tilda"], students = ["noah"] }, new() { id = "owls", code = "O" }],
    };

    static CancellationToken Never => CancellationToken.None;
    GroupServiceStub Groups => new(backend, new AuthenticatorStub(), network);
    UserStudentServiceStub Students => new(backend, new AuthenticatorStub(), network);

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_first_student_is_signed_in_and_joins_a_class_once()
    {
        var groups = Groups;
        ((IAuthenticable)groups).Authenticator = null;
        game.Await(groups.JoinGroup("B", Never));
        game.Await(groups.JoinGroup("B", Never));

        Assert.Equal(["mia", "noah"], game.Await(groups.GetGroupsInfo(Never)).Single().Profiles.Select(static student => student.Id));
        Assert.Equal(["noah", "mia"], backend.Groups.First().students);
        Assert.Null(game.Await(new UserTeacherServiceStub(backend, new AuthenticatorStub(), network).GetUserInfo(Never)));
        Assert.Equal(
            [401, 403, 404, 403, 403],
            Statuses(groups.JoinGroup("?", Never), groups.GetGroupInfo("bees", Never), groups.GetGroupInfo("?", Never),
                groups.AddStudentToGroup("mia", "bees", Never), Students.UpdateStudent(new("mia", "M"), Never)));
    }

    [Fact]
    public void Without_students_the_teacher_is_signed_in_and_without_teachers_nobody()
    {
        backend.Students = [];
        Assert.Equal("bees", game.Await(Groups.GetGroupInfo("bees", Never)).Id);
        Assert.Equal(
            [403, 401, 404, 404],
            Statuses(Groups.JoinGroup("B", Never), Groups.AddStudentToGroup("mia", "owls", Never), Groups.AddStudentToGroup("mia", "bees", Never), Students.GetStudent("mia", Never)));

        backend.Teachers = [];
        Assert.Equal([401, 404], Statuses(Groups.GetGroupsInfo(Never), Students.GetUserInfo(Never)));
    }

    [Fact]
    public void The_network_delays_and_fails_as_it_is_switched()
    {
        var reports = new ActivityReportServiceStub(backend, new AuthenticatorStub(), new NetworkStub());
        backend.InternalServerError = true;
        var published = reports.PublishActivityReport(default, Never);
        game.Run(0.45);
        Assert.False(published.IsCompleted);
        Assert.False(game.Await(published));

        (reports.Network, network.NetworkError) = (network, true);
        Assert.Throws<BackendNetworkException>(() => game.Await(reports.PublishActivityReport(default, Never)));
        network.internalError = true;
        Assert.Equal([500], Statuses(reports.PublishActivityReport(default, Never)));
    }

    int[] Statuses(params Task[] calls) => [.. calls.Select(call => (int)Assert.Throws<BackendException>(() => game.Await(call)).StatusCode)];
}
