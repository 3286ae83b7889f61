using Newtonsoft.Json;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend;
using Vexo.Backend.Authenticator;
using Vexo.Backend.UserBackend;
using Vexo.Backend.UserBackend.Stubs;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class UserBackendTests : SignInRig
{
    readonly AuthenticatorStub signer = new();

    GroupService Groups => new(service.Address, new JsonSerializor()) { Authenticator = signer };
    UserStudentService Students => new(service.Address, new JsonSerializor()) { Authenticator = signer };

    [Fact]
    public void A_teacher_reads_classes_adds_and_renames_a_student_and_gets_its_token()
    {
        signer.AuthToken = service.OAuth.AccessTokenFor("teacher");

        var classes = game.Await(Groups.GetGroupsInfo(Never));
        Assert.Equal([new() { Id = "bees", Name = "The Bees", Code = "BEES4", Profiles = [new("mia", "Mia"), new("noah", "Noah")] }, new() { Id = "owls", Name = "The Owls", Code = "OWLS7" }], classes);
        Assert.Equal(HttpStatusCode.Forbidden, Fails<BackendException>(Students.GetStudent("zoe", Never)).StatusCode);

        Assert.Equal(game.Await(Groups.AddStudentToGroup("zoe", "owls", Never)), game.Await(Groups.GetGroupInfo("owls", Never)));
        Assert.Equal(new("zoe", "Zo"), game.Await(Students.UpdateStudent(new("zoe", " Zo "), Never)));
        Assert.Equal("""{"id":"zoe","identifier":" Zo "}""", service.Requests.Last().Text);

        var tokens = new ExternalAuthorizationProviderService(service.Address, new JsonSerializor()) { Authenticator = signer };
        Assert.Contains(game.Await(tokens.GetAuthorizationToken("zoe", Never)), service.Secrets);
    }

    [Fact]
    public void A_student_joins_by_code_and_no_typed_text_or_id_changes_the_request()
    {
        signer.AuthToken = service.OAuth.AccessTokenFor("zoe");

        Assert.Equal(HttpStatusCode.NotFound, Fails<BackendException>(Groups.JoinGroup("x\", \"group_code\": \"OWLS7", Never)).StatusCode);
        Assert.Equal(HttpStatusCode.NotFound, Fails<BackendException>(Students.GetStudent("../profiles/me?", Never)).StatusCode);
        Fails<ArgumentException>(Students.GetStudent("..", Never));

        Assert.Equal("zoe", game.Await(Groups.JoinGroup("OWLS7", Never)).Profiles.Single().Id);
    }

    [Fact]
    public void Each_failure_has_its_own_type()
    {
        Assert.Equal("Authenticator is null", Fails<CannotAuthenticateException>(new GroupService(service.Address, new JsonSerializor()).GetGroupsInfo(Never)).Message);
        signer.CanAuthenticate = false;
        Assert.Equal("Authentication is not ready", Fails<CannotAuthenticateException>(Groups.GetGroupsInfo(Never)).Message);
        Assert.Empty(service.Requests);
        signer.CanAuthenticate = true;

        service.Troubles.Add("/", Trouble.Status(404, "B"), times: 1);
        Assert.True(Fails<BackendException>(Groups.GetGroupsInfo(Never)) is { Message: "404 Not Found\nB", InnerException: WebRequestException });
        var silence = TroubleOnce("/", "silence");
        Assert.Equal("Network Error: Request timeout", Fails<BackendNetworkException>(Groups.GetGroupsInfo(Never), silence).Message);
        service.Troubles.Add("/", Trouble.Status(200, new string(' ', 5 << 20)), times: 1);
        Fails<BackendException>(Groups.GetGroupsInfo(Never));
        service.Troubles.Add("/", Trouble.Status(200, """{"$type":"System.IO.FileInfo, System.Runtime"}"""), times: 1);
        Fails<JsonException>(Groups.GetGroupInfo("bees", Never));
        Fails<OperationCanceledException>(Groups.GetGroupsInfo(new(canceled: true)));
    }
}
